using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the eagle see players in bushes, from farther away while it flies.</summary>
public sealed partial class EagleVisibilityChecker() : BushSightChecker(VisibilityType.EagleSpecial, VisibilitySpecial.Eagle);
