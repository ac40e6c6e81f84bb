using Engine;
using Engine.Animation;
using Engine.Sculpting;

namespace Game.Match.Animals;

/// <summary>Finds the animation controller of an animal: its own, or the shared one for animals on two legs.</summary>
public static partial class AnimalMoves
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    public static AnimatorController Of(Model animal) =>
        animal.Moves.Exists() ? animal.Moves : Assets.Load<AnimatorController>("Animal")!;
}
