using Engine.Ui;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>A sign that blinks while a bad connection affects the match.</summary>
public sealed partial class ConnectionWarning : UiBehaviour
{
    [Dependency] private partial GameCore? Core { get; }

    private const float SecondsToDim = 0.2f;
    private const float SecondsToGlow = 0.3f;
    private const float Dim = 0.3f;
    private const float Bright = 0.8f;

    [Part] private Image _sign = null!;

    private bool _isFine;

    /// <summary>Whether the account server cannot be reached. The match itself may be unaffected.</summary>
    public bool IsAccountAway { get; set; }

    /// <param name="isFine">Whether there is no problem. Also true before a match has connected.</param>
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
