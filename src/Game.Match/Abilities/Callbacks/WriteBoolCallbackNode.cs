namespace Game.Match.Abilities;

/// <summary>On the server, writes a boolean into the graph when a target is touched.</summary>
public sealed partial class WriteBoolCallbackNode : DamageDealtCallbackNode
{
    [Field(Alias = "result")] public OutputDataPort<bool> BooleanOutPort { get; set; } = OutputDataPort<bool>.Unwired;

    [Field(Alias = "value")] public bool WriteValue { get; set; }

    public override void OnDamageDealt(IAbilityInstance origin, AffectedTarget target)
    {
        if (origin.AbilitySystemObject.IsServer)
            origin.SetData(BooleanOutPort, WriteValue);
    }
}
