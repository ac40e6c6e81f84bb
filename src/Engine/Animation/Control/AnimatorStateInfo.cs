namespace Engine.Animation;

/// <summary>The progress of a state that plays.</summary>
/// <param name="NormalizedTime">The whole part counts finished loops, the fraction is the place within the current loop.</param>
/// <param name="Length">Seconds that one loop takes at normal speed.</param>
public readonly record struct AnimatorStateInfo(int ShortNameHash, int FullPathHash, float NormalizedTime, float Length, float Speed, bool Loops)
{
    /// <summary>Whether the state has this name, written alone or as "Layer.State".</summary>
    public bool IsName(string name) => Animator.HashOf(name) is var hash && (hash == ShortNameHash || hash == FullPathHash);
}
