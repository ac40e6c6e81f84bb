using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the giraffe look into bushes from above.</summary>
public sealed partial class GiraffeVisibilityChecker() : BushSightChecker(VisibilityType.GiraffeSpecial, VisibilitySpecial.Giraffe);
