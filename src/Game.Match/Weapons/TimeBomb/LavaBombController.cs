using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>A lump of lava that a volcano has thrown.</summary>
[Spawned]
public sealed partial class LavaBombController : TimeBombInflictDamageController;
