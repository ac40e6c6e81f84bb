using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Eagle eyes: who hides in a bush does not escape them, least of all from above.</summary>
public sealed partial class EagleVisibilityChecker() : BushSightChecker(VisibilityType.EagleSpecial, VisibilitySpecial.Eagle);
