using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Lets the wolf's howl frighten enemies; the howl asks for it.</summary>
public sealed partial class HowlPrimalInstinct : PrimalInstinct;
