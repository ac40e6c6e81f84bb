using Game.Match.Simulation;

namespace Game.Match.Players;

/// <summary>Lets a player with a prestige title count as of a lower level when damage is worked out.</summary>
public sealed partial class PrestigeController : GameBehaviour, ILevelModifier
{
    private bool _injected;
    private float _handicap;

    /// <summary>Takes the first handicap; later ones change nothing.</summary>
    public void Setup(float handicap)
    {
        if (_injected)
            return;

        _injected = true;
        _handicap = handicap;
        foreach (var listener in GetComponents<IOnAddPrestige>())
            listener.OnAddPrestige();
    }

    public float ModifyLevel(float level) => level - _handicap;
}
