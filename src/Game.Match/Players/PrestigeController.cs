using Game.Match.Simulation;

namespace Game.Match.Players;

/// <summary>Lowers the level by which the damage of a player with a prestige title is computed.</summary>
public sealed partial class PrestigeController : GameBehaviour, ILevelModifier
{
    private bool _injected;
    private float _handicap;

    /// <summary>Sets the handicap. Only the first call has an effect.</summary>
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
