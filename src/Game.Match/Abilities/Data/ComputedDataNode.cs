/*
 * Base for nodes whose value is derived: reading Value calls the subclass's Compute with the
 * ability instance that Initialize stored.
 */
namespace Game.Match.Abilities;

/// <summary>A read-only value that is computed on every read.</summary>
public abstract partial class ComputedDataNode<T> : DataNode<T>
{
    public sealed override T? Value
    {
        get => Compute(AbilityInstance);
        // Writes are ignored without an error.
        set { }
    }

    /// <summary>
    /// Null until Initialize has run, so that must precede the first read.
    /// </summary>
    private IAbilityInstance AbilityInstance { get; set; } = null!;

    public override void Initialize(IAbilityInstance abilityInstance) => AbilityInstance = abilityInstance;

    protected abstract T? Compute(IAbilityInstance abilityInstance);
}
