using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>A lump of lava that a volcano has thrown.</summary>
[Spawned]
[Reusable]
public sealed partial class LavaBombController : TimeBombInflictDamageController;
