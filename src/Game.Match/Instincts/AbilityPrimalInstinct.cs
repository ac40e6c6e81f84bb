namespace Game.Match.Instincts;

/// <summary>An instinct that extends an animal's special. The special's ability graph checks for it.</summary>
public sealed partial class AbilityPrimalInstinct : PrimalInstinct;
