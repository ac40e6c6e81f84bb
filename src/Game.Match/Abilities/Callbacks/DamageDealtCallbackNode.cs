namespace Game.Match.Abilities;

/// <summary>Callback of a node: acts on each target that the node has touched.</summary>
[Reusable]
public abstract partial class DamageDealtCallbackNode : IContentRecord
{
    public abstract void OnDamageDealt(IAbilityInstance origin, AffectedTarget target);
}

public static class CallbackNodeUtils
{
    /// <summary>Calls all callbacks of a list, including those that a callback adds during the call.</summary>
    public static void Raise(this List<DamageDealtCallbackNode> callbacks, IAbilityInstance origin, AffectedTarget target)
    {
        for (var i = 0; i < callbacks.Count; i++)
            callbacks[i].OnDamageDealt(origin, target);
    }
}
