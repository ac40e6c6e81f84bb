using System.Numerics;
using Engine.Ui;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Says above a control why it does nothing, or what it would do, without covering any other.</summary>
public sealed partial class RefusalView : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    public const float SecondsToRead = 1.5f;

    /// <summary>What was replaced sooner, or is no longer true, nobody has read.</summary>
    private const float SecondsToNotice = 1;

    private const float SecondsToCome = 0.12f;
    private const float SecondsToLeave = 0.25f;
    private const float AboveControl = 14;

    /// <summary>From the edges of the screen.</summary>
    private const float Margin = 24;

    /// <summary>What is longer goes on in the next line.</summary>
    private const float WidestLine = 620;

    /// <summary>What the player has read in this match, or in enough others.</summary>
    private readonly HashSet<string> _known = [];

    [Part] private CanvasGroup _note = null!;
    [Part] private Text _reason = null!;

    private Tween _showing;
    private RectTransform? _control;
    private Func<bool>? _holds;
    private string? _lesson;
    private double _noticedAt;

    public bool IsShown => _note.SceneObject.ActiveSelf;

    /// <summary>There is nothing else to read, and the player sees his controls and can use them.</summary>
    public bool IsFree => !IsShown && !IsDown && GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running };

    private bool IsDown => MainPlayer?.Behaviour is var own && own.Exists() && own.GetComponent<HealthController>() is { } health && health.IsDead();

    /// <summary>Whether now is the time to tell the player of something that he has to read once in each of so many matches.</summary>
    public bool HasToLearn(string lesson, int matches)
    {
        if (!IsFree || _known.Contains(lesson))
            return false;

        if (PlayerPreferences.GetTimesToldOf(lesson) < matches)
            return true;

        _known.Add(lesson);
        return false;
    }

    /// <param name="holds">Whether it is still true; what is not is no longer shown.</param>
    /// <param name="lesson">What the player knows better once he has read it.</param>
    public void Show(RectTransform control, string reason, float seconds = SecondsToRead, Func<bool>? holds = null, string? lesson = null)
    {
        (_control, _holds) = (control, holds);
        (_lesson, _noticedAt) = (lesson, Runtime.Current.Time.Now + SecondsToNotice);
        var note = (RectTransform)_note.Transform;
        _note.SceneObject.SetActive(true);

        // Its place depends on its size, so that the text cannot wait for the next frame.
        _reason.Value = reason;
        _reason.GetComponent<LayoutElement>()!.PreferredWidth = MathF.Min(_reason.PreferredWidth, WidestLine);
        LayoutSystem.RebuildNow(note);

        note.AnchoredPosition = FindPlace(control, note.Size);

        _showing.Kill();
        _note.Alpha = 0;
        note.LocalScale = new Vector3(0.8f);
        note.TweenScale(1, SecondsToCome).Ease(Ease.OutBack).For(this);
        _showing = Tween.Sequence()
            .Append(_note.TweenFade(1, SecondsToCome))
            .AppendPause(seconds)
            .Append(_note.TweenFade(0, SecondsToLeave))
            .OnComplete(() => _note.SceneObject.SetActive(false))
            .For(this);
    }

    /// <summary>Takes back what was said about a control, because it is no longer true.</summary>
    public void TakeBack(RectTransform control)
    {
        if (_control != control)
            return;

        _showing.Kill();
        _note.SceneObject.SetActive(false);
    }

    /// <summary>Where the middle of the note's lower edge goes: above the control, beside those to its right, and above the others that stand there.</summary>
    private Vector2 FindPlace(RectTransform control, Vector2 size)
    {
        var own = AreaOf(control);
        var room = (RectTransform.Rect.Width - size.X) / 2 - Margin;
        var place = new Rect(Math.Clamp(own.Center.X, -room, room) - size.X / 2, own.Max.Y + AboveControl, size.X, size.Y);
        Rect[] others = [.. RectTransform.Parent!.GetComponentsInChildren<SkillSlotView>().Select(other => AreaOf(other.RectTransform)).OrderBy(static other => other.Y)];
        foreach (var other in others)
        {
            if (other.Overlaps(place))
                place = other.X >= own.Max.X ? place with { X = other.X - AboveControl - size.X } : place with { Y = other.Max.Y + AboveControl };
        }

        return new Vector2(place.Center.X, place.Y);
    }

    private Rect AreaOf(RectTransform element)
    {
        var (min, max) = (RectTransform.InverseTransformPoint(element.TransformPoint(element.Rect.Min.AsVector3())), RectTransform.InverseTransformPoint(element.TransformPoint(element.Rect.Max.AsVector3())));
        return Rect.FromMinMax(new Vector2(min.X, min.Y), new Vector2(max.X, max.Y));
    }

    protected override void Awake() => _note.SceneObject.SetActive(false);

    protected override void Update()
    {
        if (!IsShown)
            return;

        if (IsDown || _holds?.Invoke() == false)
            TakeBack(_control!);
        else if (_lesson != null && Runtime.Current.Time.Now >= _noticedAt && _known.Add(_lesson))
            PlayerPreferences.CountTellingOf(_lesson);
    }
}
