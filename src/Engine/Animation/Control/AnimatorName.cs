namespace Engine.Animation;

/// <summary>A state or parameter as code knows it: written as its name, passed on as the number by which animators find it.</summary>
public readonly record struct AnimatorName(string Name, int Hash)
{
    public static implicit operator AnimatorName(string name) => new(name, Animator.HashOf(name));

    public static implicit operator int(AnimatorName name) => name.Hash;
}
