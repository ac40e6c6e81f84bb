/*
 * Runs a toast from its text to its removal. A Setup method fills in the label and then calls
 * Play, which withdraws other toasts with the same text, fades and lifts the message, and starts
 * the routine that destroys it. The label must be filled before Play, because Play reads it to
 * find duplicates and MessageView derives the duration from it. Progress toasts also need
 * DoFillAnimation, which runs its own tween beside those of Play.
 */
using System.Numerics;
using System.Text;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>Base class of toasts, which appear, rise a little and disappear.</summary>
public abstract partial class ToastView : RegularView
{
    [Field] private RectTransform? _messageObj;
    [Field] private float _fadeInDuration = 0.15f;
    [Field] private float _visibleDuration = 1.5f;
    [Field] private float _fadeOutDuration = 0.3f;
    [Field] private float _offsetPosition = 454;
    [Field] private float _movementDistance = 30;
    [Part] private Text _label = null!;

    private Tween _showAnimation;
    private Tween _moveAnimation;
    private CanvasGroup _group = null!;

    protected Text Label => _label;

    /// <summary>Factor for the time that the toast stays.</summary>
    protected virtual float DurationFactor => 1;

    /// <summary>Removes all toasts with a text, because it is repeated or no longer true.</summary>
    public static void Withdraw(string text, ToastView? except = null)
    {
        // Compares the displayed text, not its key. Matching toasts only fade out here; their own
        // End routine destroys them later.
        foreach (var shown in Runtime.Current.Scenes.FindAll<ToastView>())
        {
            if (shown != except && shown.Label.Value == text)
                shown.Leave();
        }
    }

    public void Hide() => Message.SceneObject.SetActive(false);
    public void SetOpacity(float opacity) => _group.Alpha = opacity;
    public void SetPosition(float height) => Message.LocalPosition = new Vector3(0, height, 0);

    protected override void Awake()
    {
        // SetOpacity needs a group, so one is added if the template has none. The message then
        // stays hidden until Play.
        _group = Message.GetComponent<CanvasGroup>() is { } known ? known : Message.AddComponent<CanvasGroup>();
        Hide();
    }

    protected void Play()
    {
        // This toast already carries the text, so without the exception it would withdraw itself.
        Withdraw(Label.Value, except: this);
        Message.SceneObject.SetActive(true);
        SetPosition(_offsetPosition);
        SetOpacity(0);
        // The factor stretches only the pause, not the fades. With the default fields and a factor
        // of 2, the toast stays for 3 s between its fades.
        var visible = _visibleDuration * DurationFactor;
        _showAnimation.Kill();
        _showAnimation = Tween.Sequence()
            .Append(Tween.Value(0, 1, _fadeInDuration, SetOpacity).Ease(Ease.InCubic))
            .AppendPause(visible)
            .Append(Tween.Value(1, 0, _fadeOutDuration, SetOpacity).Ease(Ease.OutCubic))
            .For(this);
        _moveAnimation.Kill();
        // With the defaults and a factor of 1, the message rises from 454 to 484 in 1.8 s, while
        // the fades and the pause take 1.95 s.
        _moveAnimation = Tween.Value(_offsetPosition, _offsetPosition + _movementDistance, visible + _fadeOutDuration, SetPosition).Ease(Ease.InOutQuad).For(this);
        StartRoutine(End(visible + _fadeInDuration + _fadeOutDuration));
    }

    private void Leave()
    {
        // The running sequence would keep writing the opacity, so it has to end first. Fading from
        // the current value avoids a jump if the toast was still appearing.
        _showAnimation.Kill();
        _showAnimation = Tween.Value(_group.Alpha, 0, _fadeInDuration, SetOpacity).For(this);
    }

    /// <summary>
    /// Without a separate message object, the toast's own transform is shown, hidden and moved.
    /// </summary>
    private RectTransform Message => _messageObj.Exists() ? _messageObj : RectTransform;

    private IEnumerator<Wait> End(float seconds)
    {
        yield return Engine.Wait.Seconds(seconds);
        // Removes the whole hierarchy that the toast belongs to, so anything else under the same
        // root goes with it.
        Transform.Root.SceneObject.Destroy();
    }
}

/// <summary>A toast with a plain short text.</summary>
public sealed partial class ShortMessageView : ToastView, IShortMessageView
{
    public void Setup(string message)
    {
        Label.Value = message;
        Play();
    }
}

/// <summary>A toast with the colours and icon of its kind. Long texts stay longer.</summary>
public partial class MessageView : ToastView, IMessageView
{
    /// <summary>In bytes of UTF-8. A Chinese character has three, and takes about as long to read as three letters.</summary>
    private const float DefaultMessageLength = 25;

    [Field] private ToastMessageAttributesObject? _toastTemplatesObj;
    [Field] private List<Image?> _coloredBg = [];
    [Part] private Image? _icon;
    [Part] private Text? _iconText;

    /// <summary>
    /// A text of 20 bytes gives 0.8, which is raised to 1; one of 50 bytes gives 2. Short texts
    /// therefore never shorten the pause.
    /// </summary>
    protected override float DurationFactor => MathF.Max(Encoding.UTF8.GetByteCount(Label.Value) / DefaultMessageLength, 1);

    public void Setup(string messageKey, ToastMessageType type)
    {
        Label.Key = messageKey;
        Show(type);
    }

    public void SetupLocalizedMessage(string message, ToastMessageType type)
    {
        Label.Value = message;
        Show(type);
    }

    private void Show(ToastMessageType type)
    {
        var look = _toastTemplatesObj!.GetAttributes(type);
        // A kind with neither sprite nor text leaves the template's icon as it is.
        if (look.IconSprite.Exists() || look.IconText.Length > 0)
            ShowIcon(look);

        foreach (var image in _coloredBg)
        {
            if (image.Exists())
                image.Color = look.IconBackground;
        }

        Play();
    }

    private void ShowIcon(ToastMessageAttributes look)
    {
        var isPicture = look.IconSprite.Exists();
        if (_icon.Exists())
        {
            // Sprite and text exclude each other, and the sprite wins if both are set. Without a
            // sprite the image is hidden and keeps its old values.
            _icon.SceneObject.SetActive(isPicture);
            (_icon.Sprite, _icon.Color) = isPicture ? (look.IconSprite, look.IconColor) : (_icon.Sprite, _icon.Color);
        }

        if (!_iconText.Exists())
            return;

        _iconText.SceneObject.SetActive(!isPicture);
        (_iconText.Value, _iconText.Color) = (look.IconText, look.IconColor);
    }
}

/// <summary>A toast with a progress bar.</summary>
public partial class ProgressMessageView : ToastView, IProgressMessageView
{
    private const float FillDelay = 0.3f;
    private const float FillDuration = 0.7f;

    [Part] private Slider _bar = null!;
    [Part] private SceneObject? _done;

    public void Setup(string message)
    {
        Label.Value = message;
        Play();
    }

    public void DoFillAnimation(float initialValue, float endValue, float fullValue, bool completed)
    {
        // Shows the starting value at once, since the tween waits 0.3 s before it moves the bar.
        Show(initialValue);
        Tween.Value(initialValue, endValue, FillDuration, Show).Delay(FillDelay).Ease(Ease.OutCubic).For(this).OnComplete(() =>
        {
            // The mark changes only when the bar has stopped, 1 s after the call.
            if (_done.Exists())
                _done.SetActive(completed);
        });

        void Show(float value)
        {
            // A goal of zero or less counts as reached, which also avoids dividing by zero.
            _bar.NormalizedValue = fullValue > 0 ? value / fullValue : 1;
            // Rounding down keeps the number from running ahead of the bar: 3.7 of 10 reads 3/10,
            // where the format alone would give 4.
            if (_bar.GetComponentInChildren<Text>() is { } text)
                text.Value = $"{MathF.Floor(value):N0}/{fullValue:N0}";
        }
    }
}

/// <summary>A toast about a live event, in the event's colours.</summary>
public sealed partial class LiveEventsMessageView : ProgressMessageView, ILiveEventMessageView
{
    [Part] private Image _icon = null!;
    [Part] private Image _disc = null!;
    [Part] private Text _points = null!;
    [Part] private SceneObject _progress = null!;

    public void Setup(LiveEventLook look, string message, string earnedPoints, bool showBar)
    {
        if (look.Icon.Exists())
            _icon.Sprite = look.Icon;

        _disc.Color = look.Color;
        _points.Value = earnedPoints;
        // The points take the place of the bar, so exactly one of the two is active.
        _points.SceneObject.SetActive(!showBar);
        _progress.SetActive(showBar);
        // Comes last because the inherited Setup starts the toast, which should already have its
        // icon, colour and points.
        Setup(message);
    }
}
