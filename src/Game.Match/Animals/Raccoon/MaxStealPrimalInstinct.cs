using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>
/// Primal instinct of the raccoon: each theft takes all med-kits and consumables. <see cref="StickyFingersController"/> checks for it.
/// </summary>
public sealed partial class MaxStealPrimalInstinct : PrimalInstinct;
