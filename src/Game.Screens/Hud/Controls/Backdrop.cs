using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Lies behind what is read of a control or a counter, and can turn translucent without it: <c>&lt;Panel look="@HudLook"&gt;&lt;Backdrop/&gt;</c>.</summary>
/// <remarks>A large sign that would hide a whole animal follows half the way: <c>&lt;Backdrop least="0.5"/&gt;</c>.</remarks>
public sealed partial class Backdrop : UiBehaviour
{
    /// <summary>So much of it is always to be seen, because it says something itself.</summary>
    [Field] private float _least;

    /// <summary>What turns translucent; the element itself unless set.</summary>
    [Field] private Graphic? _graphic;

    private CanvasGroup? _group;
    private float _ownOpacity;

    /// <summary>1 as it was drawn.</summary>
    public float Opacity { get; set; } = 1;

    protected override void Awake()
    {
        if (!_graphic.Exists())
            _graphic = GetComponent<Graphic>();

        _group = _graphic.Exists() ? null : GetComponent<CanvasGroup>();
        _ownOpacity = _graphic.Exists() ? _graphic.Color.A : 1;
    }

    /// <summary>Others change the colour, too.</summary>
    protected override void LateUpdate()
    {
        var opacity = _ownOpacity * MathF.Max(Opacity, _least);
        if (_group.Exists())
            _group.Alpha = opacity;
        else if (_graphic!.Color.A != opacity)
            _graphic.Color = _graphic.Color with { A = opacity };
    }
}
