namespace Game.Match.Abilities;

/// <summary>Moves the player to another physics layer, which changes what the player collides with.</summary>
public sealed partial class ChangeSceneObjectLayer : SingleExecutionAbilityNode, IHoldingStep
{
    [Dependency] private partial LayerNames LayerNames { get; }

    [Field(Alias = "layer")] public string LayerName { get; set; } = "";

    /// <summary>Number of the layer, used if there is no name.</summary>
    [Field] public InputDataPort<int> NewLayer { get; set; } = new();

    [Field] public InputDataPort<bool> NotifyClient { get; set; } = new();

    private int? _layerBefore;

    HeldThing IHoldingStep.Held => new(typeof(ChangeSceneObjectLayer));

    /// <remarks>
    /// No step says explicitly that it restores the player's layer, so the layer before the first change counts as the player's own.
    /// </remarks>
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _layerBefore ??= abilitySystem.SceneObject.Layer;
        abilityInstance.Hold(this, isTaken: true);
        Change(abilitySystem, abilityInstance, LayerName.Length > 0 ? LayerNames.Find(LayerName) : abilityInstance.GetData(NewLayer));
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Change(abilitySystem, abilityInstance, _layerBefore!.Value);

    private void Change(AbilitySystem abilitySystem, IAbilityInstance abilityInstance, int layer)
    {
        abilitySystem.SceneObject.Layer = layer;
        if (abilitySystem.IsServer && abilityInstance.GetData(NotifyClient))
            abilitySystem.RpcChangeLayer(layer);
    }
}
