using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.TrophyRoad;

namespace Game.Screens.Characters;

/// <summary>
/// The texts around an animal on the ring: its name above the head, and at its feet its progress or the place where it can be found.
/// </summary>
public sealed partial class CharStateView : UiBehaviour
{
    private const float PortraitHeight = 520;

    [Dependency] private static partial Screens Screens { get; }

    /// <summary>Scale of both parts when the animal is at the side.</summary>
    [Field] private float _topScale = 0.62f;

    [Field] private float _pedestalScale = 0.64f;

    /// <summary>Height of the part above the head, which is kept inside the screen.</summary>
    [Field] private float _topHeight = 186;

    [Part] private RectTransform _top = null!;
    [Part] private RectTransform _bottom = null!;
    [Part] private CanvasGroup _visibility = null!;
    [Part] private Text _role = null!;

    [Part] private RectTransform _portrait = null!;

    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>Whether a picture stands in for the animal's model.</summary>
    [Bind] public partial bool IsFlat { get; set; }

    /// <summary>Opens the road with the rewards for the animal's trophies.</summary>
    [Handler] private void ShowRoad() => Screens.Open<ProgressionViewController>(new ProgressWish(ProgressionTabType.Mastery, Character!.Id)).Forget();

    /// <summary>Shows or hides the texts by their transparency. They stay active, so that turning the ring costs little.</summary>
    public void SetVisible(bool isVisible) => (_visibility.Alpha, _visibility.BlocksRaycasts) = (isVisible ? 1 : 0, isVisible);

    /// <param name="front">How far in front the animal is, from 0 at the side to 1.</param>
    public void SetPosition(Vector2 feet, Vector2 head, float front)
    {
        var scale = float.Lerp(_topScale, 1, front);
        (_portrait.AnchoredPosition, _portrait.SizeDelta) = (feet, new Vector2(PortraitHeight * scale));
        head.Y = MathF.Min(head.Y, RectTransform.Size.Y - _topHeight * scale);
        (_top.AnchoredPosition, _bottom.AnchoredPosition) = (head, feet);
        _top.LocalScale = new Vector3(scale);
        _bottom.LocalScale = new Vector3(float.Lerp(_pedestalScale, 1, front));

        // Scaled down at the side, the role would be too small to read.
        _role.Color = Color.White with { A = front };
    }
}
