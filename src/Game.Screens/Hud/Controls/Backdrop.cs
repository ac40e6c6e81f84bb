using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Lies behind what is read of a control or a counter, and can turn translucent without it: <c>&lt;Panel look="@HudLook"&gt;&lt;Backdrop/&gt;</c>.</summary>
public sealed partial class Backdrop : UiBehaviour
{
    /// <summary>So much of it is always to be seen, because it says something itself.</summary>
    [Field] private float _least;

    private Graphic _graphic = null!;
    private float _ownOpacity;

    /// <summary>1 as it was drawn.</summary>
    public float Opacity { get; set; } = 1;

    protected override void Awake()
    {
        _graphic = GetComponent<Graphic>()!;
        _ownOpacity = _graphic.Color.A;
    }

    /// <summary>Others change the colour, too.</summary>
    protected override void LateUpdate()
    {
        var opacity = _ownOpacity * MathF.Max(Opacity, _least);
        if (_graphic.Color.A != opacity)
            _graphic.Color = _graphic.Color with { A = opacity };
    }
}
