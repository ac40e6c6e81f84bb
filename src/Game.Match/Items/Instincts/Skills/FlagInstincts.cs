namespace Game.Match.Items;

/// <summary>Lets the raccoon empty all pockets at once; its fingers ask for it.</summary>
public sealed partial class MaxStealPrimalInstinct : PrimalInstinct;

/// <summary>Lets an animal's special do more; its ability graph asks for it.</summary>
public sealed partial class AbilityPrimalInstinct : PrimalInstinct;

/// <summary>Lets the bee and its turret heal each other; the turret asks for it.</summary>
public sealed partial class BeeHoneycombTurretPrimalInstinct : PrimalInstinct;

/// <summary>Lets the wolf's howl frighten enemies; the howl asks for it.</summary>
public sealed partial class HowlPrimalInstinct : PrimalInstinct;
