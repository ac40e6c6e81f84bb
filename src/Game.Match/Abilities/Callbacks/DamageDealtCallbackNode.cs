namespace Game.Match.Abilities;

/// <summary>Acts on each target that another node has touched.</summary>
[Reusable]
public abstract partial class DamageDealtCallbackNode : IContentRecord
{
    public abstract void OnDamageDealt(IAbilityInstance origin, AffectedTarget target);
}

public static class CallbackNodeUtils
{
    /// <summary>Lets all of a list act, also those that join it meanwhile.</summary>
    public static void Raise(this List<DamageDealtCallbackNode> callbacks, IAbilityInstance origin, AffectedTarget target)
    {
        for (var i = 0; i < callbacks.Count; i++)
            callbacks[i].OnDamageDealt(origin, target);
    }
}
