namespace Game.Match.Abilities;

/// <summary>Forgets what earlier runs left under a key.</summary>
public sealed partial class TryRemovePersistentDataNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => abilityInstance.TryRemovePersistentData(KeyString);
}
