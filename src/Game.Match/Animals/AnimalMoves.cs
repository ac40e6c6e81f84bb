using Engine;
using Engine.Animation;
using Engine.Sculpting;

namespace Game.Match.Animals;

/// <summary>Finds the controller by which an animal moves: its own, or that of all who stand on two legs.</summary>
public static partial class AnimalMoves
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    public static AnimatorController Of(Model animal) =>
        animal.Moves.Exists() ? animal.Moves : Assets.Load<AnimatorController>("Animal")!;
}
