namespace Engine.Animation;

/// <summary>How a state is doing.</summary>
/// <param name="NormalizedTime">The whole part counts finished loops, the rest is the place within the current one.</param>
/// <param name="Length">Seconds that one loop takes at normal speed.</param>
public readonly record struct AnimatorStateInfo(int ShortNameHash, int FullPathHash, float NormalizedTime, float Length, float Speed, bool Loops)
{
    /// <summary>Compares with a state's name, alone or as "Layer.State".</summary>
    public bool IsName(string name) => Animator.HashOf(name) is var hash && (hash == ShortNameHash || hash == FullPathHash);
}
