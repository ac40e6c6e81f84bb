using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Hud;

namespace Game.Screens.Results;

/// <summary>The stars for the next chest, and the chest once there are enough of them.</summary>
public sealed partial class SummaryChestsView : UiBehaviour
{
    private const float SecondsToLand = 0.45f;
    private const float HeightOfFall = 260;
    private const float SecondsToShake = 0.12f;
    private const float Shake = 9;
    private const int Shakes = 4;

    [Field] private StarsAnimated[] _stars = [];
    [Part] private StarsAnimated _lastStar = null!;
    [Part] private RectTransform _chest = null!;
    [Part] private RectTransform _warning = null!;

    [Bind] public partial SummaryScreenModel? Model { get; private set; }
    [Bind] public partial Sprite? ChestImage { get; private set; }

    /// <summary>Whether the player has won the chest, and its animation has begun.</summary>
    [Bind] public partial bool IsWon { get; private set; }

    [Bind] public string TitleKey => IsWon ? "chest_won" : "next_chest";

    [Bind] public bool IsOpen => Model is { HadEmptyChestSlot: true };

    public IReadOnlyList<StarsAnimated> TargetStars => _stars;

    public void Setup(SummaryScreenModel model, Sprite? chestImage)
    {
        (Model, ChestImage, IsWon) = (model, chestImage, false);
        foreach (var star in _stars.Take(model.PreviousStars))
            star.SetFilled();

        _warning.SceneObject.SetActive(!model.HadEmptyChestSlot);
    }

    /// <summary>Shakes the warning that all places for chests are taken.</summary>
    public void PlaySlotsFullAnimation()
    {
        if (!IsOpen)
            _warning.TweenAnchoredMove(_warning.AnchoredPosition + new System.Numerics.Vector2(Shake, 0), SecondsToShake).Loops(Shakes, LoopMode.Yoyo).For(_warning);
    }

    /// <summary>Lets the won chest fall into its place.</summary>
    public void PlayWonChestAnimation()
    {
        if (Model is not { HasWonChest: true })
            return;

        IsWon = true;
        _lastStar.DoFillAnim(delay: 0);
        var place = _chest.AnchoredPosition;
        _chest.AnchoredPosition = place + new System.Numerics.Vector2(0, HeightOfFall);
        _chest.TweenAnchoredMove(place, SecondsToLand).Ease(Ease.OutBounce).OnStart(() => SoundsManager.Play(SoundType.ChestLandResultScreen, SceneObject)).For(_chest);
    }
}
