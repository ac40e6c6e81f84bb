using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Holds what a player's items are worth in this match.</summary>
public sealed partial class GameplayAttributesBehaviour : GameBehaviour
{
    private bool _injected;

    public GameplayAttributes Attributes { get; private set; } = new();

    /// <summary>Takes the first set of attributes; later ones change nothing.</summary>
    public void Setup(GameplayAttributes attributes)
    {
        if (_injected)
            return;

        _injected = true;
        Attributes = attributes;
        foreach (var listener in GetComponents<IOnItemsInitialized>())
            listener.OnItemsInitialize();
    }
}
