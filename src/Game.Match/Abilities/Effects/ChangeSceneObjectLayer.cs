namespace Game.Match.Abilities;

/// <summary>Puts the player on another layer, and with that changes whom he meets.</summary>
public sealed partial class ChangeSceneObjectLayer : SingleExecutionAbilityNode
{
    [Dependency] private partial LayerNames LayerNames { get; }

    [Field(Alias = "layer")] public string LayerName { get; set; } = "";

    /// <summary>The layer's number, for want of a name.</summary>
    [Field] public InputDataPort<int> NewLayer { get; set; } = new();

    [Field] public InputDataPort<bool> NotifyClient { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var layer = LayerName.Length > 0 ? LayerNames.Find(LayerName) : abilityInstance.GetData(NewLayer);
        abilitySystem.SceneObject.Layer = layer;
        if (abilitySystem.IsServer && abilityInstance.GetData(NotifyClient))
            abilitySystem.RpcChangeLayer(layer);
    }
}
