using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Lets the raccoon empty all pockets at once; its fingers ask for it.</summary>
public sealed partial class MaxStealPrimalInstinct : PrimalInstinct;
