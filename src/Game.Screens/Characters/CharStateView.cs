using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Characters;

/// <summary>What is told of an animal on the ring: who it is above its head, and how far it has come, or where it can be found, at its feet.</summary>
public sealed partial class CharStateView : UiBehaviour
{
    /// <summary>How large both parts are at the side.</summary>
    [Field] private float _topScale = 0.62f;

    [Field] private float _pedestalScale = 0.64f;
    [Part] private RectTransform _top = null!;
    [Part] private RectTransform _bottom = null!;
    [Part] private CanvasGroup _visibility = null!;
    [Part] private Text _role = null!;

    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>Stays as it is while nobody sees it, so that turning the ring costs nothing.</summary>
    public void SetVisible(bool isVisible) => _visibility.Alpha = isVisible ? 1 : 0;

    /// <param name="front">From 0 at the side to 1 in front.</param>
    public void SetPosition(Vector2 feet, Vector2 head, float front)
    {
        (_top.AnchoredPosition, _bottom.AnchoredPosition) = (head, feet);
        _top.LocalScale = new Vector3(float.Lerp(_topScale, 1, front));
        _bottom.LocalScale = new Vector3(float.Lerp(_pedestalScale, 1, front));

        // At the side it would be too small to read.
        _role.Color = Color.White with { A = front };
    }
}
