/*
 * Animates a mark from elapsed time alone. Start takes sprite and colour from the mark's kind, and
 * Update derives opacity and height from _seconds before advancing it. The pin drops from 3 units
 * in 0.2 seconds, then rises by up to 1 unit while it fades over 2.8 seconds. Removing the object
 * is left to TeamNotificationController.
 */
using Engine.Ui;
using Game.Match.Input;

namespace Game.Match.Teams;

/// <summary>Drops a coloured pin on a teammate's mark, and fades it out.</summary>
public sealed partial class TeamNotificationRendererController : Behaviour
{
    private const float StartHeight = 3;
    private const float ArrivalSeconds = 0.2f;
    private const float LeavingSeconds = 2.8f;
    private const float GroundOpacity = 0.5f;

    [Field] private SpriteRenderer _groundRenderer = null!;
    [Field] private SpriteRenderer _arrowRenderer = null!;

    /// <summary>The pin for each kind of mark.</summary>
    [Field] private Dictionary<NotifyTeamType, Sprite> _pins = [];

    /// <summary>The part of the pin that is animated.</summary>
    [Field] private Transform _pingTransform = null!;

    private Color _color;
    private float _seconds;

    /// <summary>
    /// Null if no pin is configured for the kind.
    /// </summary>
    public Sprite? Pin => _pins.GetValueOrDefault(Type);

    /// <summary>The colour for the kind of mark.</summary>
    public Color Color => Type switch
    {
        NotifyTeamType.Enemy => new Color(1, 0.16f, 0.2f),
        NotifyTeamType.Droppable => new Color(0.2f, 0.5f, 1),
        _ => Color.White,
    };

    private NotifyTeamType Type => GetComponentInParent<TeamNotificationController>()!.Type;

    /// <summary>
    /// Reads the kind once, so the mark's Setup must have run before.
    /// </summary>
    protected override void Start()
    {
        (_arrowRenderer.Sprite, _color) = (Pin, Color);
        // Applies the state at 0 seconds at once, so the pin does not first appear in its
        // unanimated pose.
        Update();
    }

    protected override void Update()
    {
        var arrived = _seconds / ArrivalSeconds;
        // At 1.6 seconds the fade is half over in time: (1.6 - 0.2) / 2.8 = 0.5, which the sine
        // easing turns into about 0.29, leaving an opacity of about 0.71.
        var gone = Easing.Evaluate(Ease.InSine, (_seconds - ArrivalSeconds) / LeavingSeconds);
        var opacity = Easing.Evaluate(Ease.OutExpo, arrived) * (1 - gone);
        _groundRenderer.Color = _color with { A = opacity * GroundOpacity };
        _arrowRenderer.Color = Color.White with { A = opacity };
        _pingTransform.LocalPosition = _pingTransform.LocalPosition with { Y = StartHeight * (1 - Easing.Evaluate(Ease.OutBounce, arrived)) + gone };
        _seconds += Runtime.Current.Time.Delta;
    }
}
