using Engine.Ui;

namespace Game.Screens.Characters;

/// <summary>Colours the sky above the ring like the animal in front, but never in a warm colour.</summary>
public sealed partial class RingSky : UiBehaviour
{
    private const float Seconds = 0.5f;

    private Tween _changing;

    /// <summary>Whether the sky has been coloured before. The first colour is set at once, without a transition.</summary>
    private bool _isLit;

    [Field] public partial Color Hue { get; set; } = Color.White;

    partial void OnHueChanged()
    {
        if (GetComponent<Graphic>() is not { } sky)
            return;

        // An orange animal with an orange bow would be lost in front of an orange sky.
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
