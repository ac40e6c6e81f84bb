using Engine.Ui;

namespace Game.Screens.Home;

/// <summary>Moves a cloud to the left. When it has left the screen, it starts again from the right.</summary>
public sealed partial class FogController : UiBehaviour
{
    /// <summary>The speed in design units per second.</summary>
    [Field] private float _speed = 12;

    /// <summary>Distance from the anchor at which the cloud starts again.</summary>
    [Field] private float _backgroundWidth = 2800;

    protected override void Update()
    {
        var place = RectTransform.AnchoredPosition;
        var isOut = place.X < -RectTransform.SizeDelta.X * RectTransform.LocalScale.X;
        RectTransform.AnchoredPosition = place with { X = isOut ? _backgroundWidth : place.X - _speed * Runtime.Current.Time.Delta };
    }
}
