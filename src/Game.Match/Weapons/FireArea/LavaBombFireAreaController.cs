using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>The lava that a volcano's bomb leaves.</summary>
[Spawned, Reusable]
public sealed partial class LavaBombFireAreaController : BombFireAreaController;
