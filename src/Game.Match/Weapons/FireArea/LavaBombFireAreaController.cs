using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>The lava that remains after a volcano's bomb.</summary>
[Spawned, Reusable]
public sealed partial class LavaBombFireAreaController : BombFireAreaController;
