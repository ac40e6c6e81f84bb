using Engine;
using Engine.Animation;
using Engine.Sculpting;

namespace Game.Match.Animals;

/// <summary>Finds the controller by which an animal moves: its own, or that of all who stand on two legs.</summary>
public static class AnimalMoves
{
    public static AnimatorController Of(Model animal) =>
        animal.Moves.Exists() ? animal.Moves : AssetDatabase.Current.Load<AnimatorController>("Animal")!;
}
