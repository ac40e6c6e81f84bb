namespace Game.Match.Instincts;

/// <summary>Lets an animal's special do more; its ability graph asks for it.</summary>
public sealed partial class AbilityPrimalInstinct : PrimalInstinct;
