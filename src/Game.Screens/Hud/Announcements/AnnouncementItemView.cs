using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>A line of news, which fades in, rises a little, and fades out.</summary>
public sealed partial class AnnouncementItemView : UiBehaviour
{
    private const float FadeInDuration = 0.15f;
    private const float FadeOutDuration = 0.3f;
    private const float MovementDistance = 14;
    private const float OffsetPosition = -14;

    [Part] private CanvasGroup _line = null!;
    [Part] private SceneObject _toast = null!;

    private Tween _showAnimation;
    private Tween _moveAnimation;

    public AnnouncementItem Item { get; private set; }

    [Bind] public partial IReadOnlyList<AnnouncementChunk> Chunks { get; set; } = [];

    [Bind] public partial string Message { get; set; } = "";

    /// <summary>The first picture in the line; none without one.</summary>
    public Image? Picture => _line.GetComponentsInChildren<Image>().FirstOrDefault(static image => image is not Panel);

    public bool IsActive() => _showAnimation.IsPlaying || _moveAnimation.IsPlaying;

    public float GetDurationInSeconds() => Item.Duration + FadeInDuration + FadeOutDuration;

    /// <summary>Shows an item as a moving line, or only its text as a static toast.</summary>
    public void Setup(AnnouncementItem item, bool isToast)
    {
        Item = item;
        _toast.SetActive(isToast);
        _line.SceneObject.SetActive(!isToast);
        _showAnimation.Kill();
        if (isToast)
        {
            Message = string.Concat(item.Chunks.OfType<TextChunk>().Select(static chunk => chunk.Text));

            // Marks the toast as active for as long as a line would be.
            _showAnimation = Tween.Sequence().AppendPause(GetDurationInSeconds()).For(this);
            return;
        }

        Chunks = item.Chunks;
        var line = (RectTransform)_line.Transform;
        _line.Alpha = 0;
        line.AnchoredPosition = new Vector2(0, OffsetPosition);
        _showAnimation = Tween.Sequence()
            .Append(_line.TweenFade(1, FadeInDuration).Ease(Ease.InCubic))
            .AppendPause(item.Duration)
            .Append(_line.TweenFade(0, FadeOutDuration).Ease(Ease.OutCubic))
            .For(this);
        _moveAnimation.Kill();
        _moveAnimation = line.TweenAnchoredMove(new Vector2(0, OffsetPosition + MovementDistance), item.Duration + FadeOutDuration).Ease(Ease.InOutQuad);
    }

    public void Hide()
    {
        _line.SceneObject.SetActive(false);
        _toast.SetActive(false);
    }

    protected override void Awake() => Hide();
}
