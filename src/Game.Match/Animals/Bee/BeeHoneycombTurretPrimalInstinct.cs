using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Lets the bee and its turret heal each other; the turret asks for it.</summary>
public sealed partial class BeeHoneycombTurretPrimalInstinct : PrimalInstinct;
