using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the flamingo see players in bushes nearby, from farther away while it dances.</summary>
public sealed partial class FlamingoVisibilityChecker() : BushSightChecker(VisibilityType.FlamingoSpecial, VisibilitySpecial.Flamingo);
