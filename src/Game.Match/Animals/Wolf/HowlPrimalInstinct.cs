using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the wolf: its howl also frightens enemies. The ability of the howl checks whether it is active.</summary>
public sealed partial class HowlPrimalInstinct : PrimalInstinct;
