using Engine.Network;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>The effect of an item on its wearer, on the server and on each client. Its values are attributes of the wearer.</summary>
public abstract partial class BaseItemController : GameNetworkBehaviour
{
    private readonly List<string> _keysActive = [];
    private GameplayAttributes _attributes = new();

    protected IReadOnlyList<string> ActiveKeys => _keysActive;

    /// <summary>Sets the attributes that all items of the wearer give together.</summary>
    public virtual void Setup(GameplayAttributes attributes)
    {
        _attributes = attributes;
        _keysActive.Clear();
    }

    /// <summary>Whether the attribute belongs to this item.</summary>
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

    /// <summary>The wearer's value of an attribute; 0 for one that the configuration does not contain.</summary>
    protected float Get(string key) => _attributes.Attributes.GetValueOrDefault(key).Value;

    /// <summary>The wearer's value of an attribute in seconds, converted to ticks.</summary>
    protected int GetTicks(string key) => ToTicksFromSeconds(Get(key));

    private void OnRpcStartEffect(EffectType effect, float durationInSeconds) => SceneObject.StartEffect(effect, durationInSeconds);

    private void OnRpcStopEffect(EffectType effect) => SceneObject.StopEffect(effect);
}
