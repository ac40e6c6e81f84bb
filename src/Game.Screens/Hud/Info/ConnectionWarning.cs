using Engine.Ui;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>Blinks while the connection is so bad that the match suffers.</summary>
public sealed partial class ConnectionWarning : UiBehaviour
{
    [Dependency] private partial GameCore? Core { get; }

    private const float SecondsToDim = 0.2f;
    private const float SecondsToGlow = 0.3f;
    private const float Dim = 0.3f;
    private const float Bright = 0.8f;

    [Part] private Image _sign = null!;

    private bool _isFine;

    /// <summary>The player's account cannot be reached, which may not concern the match.</summary>
    public bool IsAccountAway { get; set; }

    /// <param name="isFine">A match begins without a connection, which is no reason to warn.</param>
    public void OnConnectionWarning(bool isFine)
    {
        if (_isFine == isFine)
            return;

        _isFine = isFine;
        Tween.Kill(_sign);
        _sign.SceneObject.SetActive(!isFine);
        if (isFine)
            return;

        Tween.Sequence()
            .Append(_sign.TweenFade(Dim, SecondsToDim).Ease(Ease.InOutSine))
            .Append(_sign.TweenFade(Bright, SecondsToGlow).Ease(Ease.InOutSine))
            .Loops(-1)
            .For(_sign);
    }

    protected override void Update()
    {
        if (Core.Exists() && Core.NetworkStatusManager is { } status)
            OnConnectionWarning(!IsAccountAway && !status.HasNetworkProblem);
    }
}
