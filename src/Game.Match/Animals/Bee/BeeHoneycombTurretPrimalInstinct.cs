using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Lets the bee and its turret heal each other. The turret checks whether the instinct is active.</summary>
public sealed partial class BeeHoneycombTurretPrimalInstinct : PrimalInstinct;
