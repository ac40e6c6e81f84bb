using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the flamingo see from above who hides in a bush near it, farthest while it dances.</summary>
public sealed partial class FlamingoVisibilityChecker() : BushSightChecker(VisibilityType.FlamingoSpecial, VisibilitySpecial.Flamingo);
