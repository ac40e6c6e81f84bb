/*
 * Reads the connection's level from the network status manager every few seconds and offers the
 * matching sprite through Signal. Without a game core or a manager, the timer stands still and the
 * last level stays.
 */
using Engine.Ui;
using Game.Match.Network;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>Shows the quality of the connection during a match.</summary>
public sealed partial class WifiSignalController : UiBehaviour
{
    [Dependency] private partial GameCore? Core { get; }

    [Field] private Sprite _goodNetworkSprite = null!;
    [Field] private Sprite _normalNetworkSprite = null!;
    [Field] private Sprite _badNetworkSprite = null!;

    /// <summary>Seconds between two updates.</summary>
    [Field] private float _updateFrequency = 2;

    /// <summary>
    /// Counts down to the next reading. It starts at 0, so the first frame that takes any time
    /// reads the level at once.
    /// </summary>
    private float _updateTimer;

    [Bind] public partial NetworkStatusLevel CurrentLevel { get; set; }

    /// <summary>
    /// Any level other than good or normal gets the bad sprite.
    /// </summary>
    [Bind]
    public Sprite Signal => CurrentLevel switch
    {
        NetworkStatusLevel.Good => _goodNetworkSprite,
        NetworkStatusLevel.Normal => _normalNetworkSprite,
        _ => _badNetworkSprite,
    };

    protected override void Update()
    {
        if (!Core.Exists() || Core.NetworkStatusManager is not { } status)
            return;

        _updateTimer -= Runtime.Current.Time.Delta;
        if (_updateTimer >= 0)
            return;

        CurrentLevel = status.GetStatusLevel();
        _updateTimer = _updateFrequency;
    }
}
