namespace Engine.Animation;

/// <summary>The name of a state or parameter with its hash, by which animators look it up.</summary>
public readonly record struct AnimatorName(string Name, int Hash)
{
    public static implicit operator AnimatorName(string name) => new(name, Animator.HashOf(name));

    public static implicit operator int(AnimatorName name) => name.Hash;
}
