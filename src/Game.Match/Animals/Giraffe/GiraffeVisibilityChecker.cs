using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the giraffe see players in bushes nearby.</summary>
public sealed partial class GiraffeVisibilityChecker() : BushSightChecker(VisibilityType.GiraffeSpecial, VisibilitySpecial.Giraffe);
