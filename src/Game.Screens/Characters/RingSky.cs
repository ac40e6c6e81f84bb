using Engine.Ui;

namespace Game.Screens.Characters;

/// <summary>Lets the sky above the ring take the colour of the animal in front, but never a warm one.</summary>
public sealed partial class RingSky : UiBehaviour
{
    private const float Seconds = 0.5f;

    private Tween _changing;

    /// <summary>Somebody has been in front, whose colour the sky has had from the beginning.</summary>
    private bool _isLit;

    [Field] public partial Color Hue { get; set; } = Color.White;

    partial void OnHueChanged()
    {
        if (GetComponent<Graphic>() is not { } sky)
            return;

        // Before a sky as warm as itself, an orange animal with an orange bow would be lost.
        var hue = Hue.R > Hue.B ? Hue with { R = Hue.B, B = Hue.R } : Hue;
        _changing.Kill();
        if (!_isLit)
        {
            (_isLit, sky.Color) = (true, hue);
            return;
        }

        _changing = Tween.Value(sky.Color, hue, Seconds, color => sky.Color = color).For(this);
    }
}
