using Engine.Ui;

namespace Game.Screens.Home;

/// <summary>Lets a cloud drift to the left, and come again from the right once it is out of sight.</summary>
public sealed partial class FogController : UiBehaviour
{
    /// <summary>In units a second.</summary>
    [Field] private float _speed = 12;

    /// <summary>Where it comes again, from its anchor on.</summary>
    [Field] private float _backgroundWidth = 2800;

    protected override void Update()
    {
        var place = RectTransform.AnchoredPosition;
        var isOut = place.X < -RectTransform.SizeDelta.X * RectTransform.LocalScale.X;
        RectTransform.AnchoredPosition = place with { X = isOut ? _backgroundWidth : place.X - _speed * Runtime.Current.Time.Delta };
    }
}
