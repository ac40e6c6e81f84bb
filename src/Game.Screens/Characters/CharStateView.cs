using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.TrophyRoad;

namespace Game.Screens.Characters;

/// <summary>What is told of an animal on the ring: who it is above its head, and how far it has come, or where it can be found, at its feet.</summary>
public sealed partial class CharStateView : UiBehaviour
{
    private const float PortraitHeight = 520;

    [Dependency] private static partial Screens Screens { get; }

    /// <summary>How large both parts are at the side.</summary>
    [Field] private float _topScale = 0.62f;

    [Field] private float _pedestalScale = 0.64f;

    /// <summary>How much room the part above the head takes, which stays on the screen.</summary>
    [Field] private float _topHeight = 186;

    [Part] private RectTransform _top = null!;
    [Part] private RectTransform _bottom = null!;
    [Part] private CanvasGroup _visibility = null!;
    [Part] private Text _role = null!;

    [Part] private RectTransform _portrait = null!;

    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>A picture stands for the animal.</summary>
    [Bind] public partial bool IsFlat { get; set; }

    /// <summary>Leads to what the animal's trophies bring.</summary>
    [Handler] private void ShowRoad() => Screens.Open<ProgressionViewController>(new ProgressWish(ProgressionTabType.Mastery, Character!.Id)).Forget();

    /// <summary>Stays as it is while nobody sees it, so that turning the ring costs nothing.</summary>
    public void SetVisible(bool isVisible) => _visibility.Alpha = isVisible ? 1 : 0;

    /// <param name="front">From 0 at the side to 1 in front.</param>
    public void SetPosition(Vector2 feet, Vector2 head, float front)
    {
        var scale = float.Lerp(_topScale, 1, front);
        (_portrait.AnchoredPosition, _portrait.SizeDelta) = (feet, new Vector2(PortraitHeight * scale));
        head.Y = MathF.Min(head.Y, RectTransform.Size.Y - _topHeight * scale);
        (_top.AnchoredPosition, _bottom.AnchoredPosition) = (head, feet);
        _top.LocalScale = new Vector3(scale);
        _bottom.LocalScale = new Vector3(float.Lerp(_pedestalScale, 1, front));

        // At the side it would be too small to read.
        _role.Color = Color.White with { A = front };
    }
}
