using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>A lava bomb thrown by a volcano.</summary>
[Spawned]
[Reusable]
public sealed partial class LavaBombController : TimeBombInflictDamageController;
