using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>
/// The background of a control or a counter, which can become translucent while
/// the text stays opaque: <c>&lt;Panel look="@HudLook"&gt;&lt;Backdrop/&gt;</c>.
/// </summary>
/// <remarks>For a large sign that would hide a whole animal, the opacity can be limited: <c>&lt;Backdrop least="0.5"/&gt;</c>.</remarks>
public sealed partial class Backdrop : UiBehaviour
{
    /// <summary>The lowest opacity, for a background that carries information itself.</summary>
    [Field] private float _least;

    /// <summary>The graphic that becomes translucent; by default that of the element itself.</summary>
    [Field] private Graphic? _graphic;

    private CanvasGroup? _group;
    private float _ownOpacity;

    /// <summary>The opacity from 0 to 1, where 1 is the opacity of the design.</summary>
    public float Opacity { get; set; } = 1;

    protected override void Awake()
    {
        if (!_graphic.Exists())
            _graphic = GetComponent<Graphic>();

        _group = _graphic.Exists() ? null : GetComponent<CanvasGroup>();
        _ownOpacity = _graphic.Exists() ? _graphic.Color.A : 1;
    }

    /// <summary>Applied in every frame, because other code changes the colour as well.</summary>
    protected override void LateUpdate()
    {
        var opacity = _ownOpacity * MathF.Max(Opacity, _least);
        if (_group.Exists())
            _group.Alpha = opacity;
        else if (_graphic!.Color.A != opacity)
            _graphic.Color = _graphic.Color with { A = opacity };
    }
}
