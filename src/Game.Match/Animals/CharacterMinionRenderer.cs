using Engine.Animation;

namespace Game.Match.Animals;

/// <summary>Shows an animal that has smaller ones around it.</summary>
public abstract class CharacterMinionRenderer : CharacterRenderer
{
    protected abstract CharacterRenderer[] GetMinionRenderers();

    /// <summary>Makes one more of them beside the animal, for a match or for the winner's picture.</summary>
    protected abstract Animator CreateMinionAnimator(bool isVictory);
}
