using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the wolf: enemies who hear its howl take more damage. The ability of the howl checks whether it is active.</summary>
public sealed partial class HowlPrimalInstinct : PrimalInstinct;
