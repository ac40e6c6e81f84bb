using Engine.Network;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>An item at work on its wearer, on the server and on each client. Its numbers are attributes of the wearer.</summary>
public abstract partial class BaseItemController : GameNetworkBehaviour
{
    private readonly List<string> _keysActive = [];
    private GameplayAttributes _attributes = new();

    protected IReadOnlyList<string> ActiveKeys => _keysActive;

    /// <summary>Takes what all items of the wearer are worth together.</summary>
    public virtual void Setup(GameplayAttributes attributes)
    {
        _attributes = attributes;
        _keysActive.Clear();
    }

    /// <summary>The attribute is one of this item's own.</summary>
    public bool ContainsKey(string key) => _keysActive.Contains(key);

    public void InjectKey(string key)
    {
        if (!ContainsKey(key))
            _keysActive.Add(key);
    }

    public bool IsAttributeInMaxLevel(string key) => ContainsKey(key) && _attributes.IsAttributeInMaxLevel(key);

    /// <summary>On the server, shows an effect on the wearer.</summary>
    [ClientCall] protected partial void RpcStartEffect(EffectType effect, float durationInSeconds);

    [ClientCall] protected partial void RpcStopEffect(EffectType effect);

    /// <summary>How much of an attribute the wearer has; 0 if the configuration does not know it.</summary>
    protected float Get(string key) => _attributes.Attributes.GetValueOrDefault(key).Value;

    /// <summary>The same for an attribute in seconds.</summary>
    protected int GetTicks(string key) => ToTicksFromSeconds(Get(key));

    private void OnRpcStartEffect(EffectType effect, float durationInSeconds) => SceneObject.StartEffect(effect, durationInSeconds);

    private void OnRpcStopEffect(EffectType effect) => SceneObject.StopEffect(effect);
}
