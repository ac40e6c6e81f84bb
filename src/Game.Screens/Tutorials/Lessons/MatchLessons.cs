using Engine.Ui;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tutorials;
using Game.Platform.Preferences;
using Game.Screens.Hud;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>
/// Shows hints during a match, one at a time. It chooses the most urgent lesson that would help, removes it when it is no longer true, and counts
/// which lessons the player has read.
/// </summary>
public sealed partial class MatchLessons : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial DroppableTitles Titles { get; }

    /// <summary>Seconds that a lesson has to show before it can count as read.</summary>
    private const float SecondsToNotice = 1;

    /// <summary>Share of its time after which an interrupted lesson counts as read, from 0 to 1.</summary>
    private const float ShareToRead = 0.5f;

    /// <summary>Seconds for which a lesson's condition has to hold before it shows, so that texts do not flicker.</summary>
    private const float SecondsToWait = 0.2f;

    /// <summary>The same for a lesson that interrupts another one.</summary>
    private const float SecondsToInterrupt = 0.5f;

    /// <summary>The same for what the lion says without urgency. Players cross a stream or a bush in less time, and need no text on it.</summary>
    private const float SecondsToCross = 0.8f;

    private const float SecondsOfAnswer = 1.5f;

    /// <summary>
    /// Seconds until a lesson may show again, after the player has read it, and after it disappeared at once. Without them, the same text would
    /// come and go wherever its condition changes with each step, such as at the edge of the fire.
    /// </summary>
    private const float SecondsToRest = 12, SecondsAfterGlimpse = 3;

    /// <summary>Seconds without a text between two lessons, unless the second one is immediate, so that the player can also watch the match.</summary>
    private const float SecondsOfCalm = 2;

    /// <summary>
    /// Seconds for which the lion keeps quiet after the player was hurt, unless his lesson is immediate, and things on the ground show only their
    /// names: nobody reads during a fight.
    /// </summary>
    private const float SecondsAfterHit = 3;

    /// <summary>How often the lion says the same in a match, also if he is interrupted. Afterwards he only shows his arrows.</summary>
    private const int MostTellings = 3;

    [Field] private GameplayView _view = null!;

    [Field] private List<MatchLesson> _lessons = [];

    private readonly List<Candidate> _candidates = [];

    /// <summary>Whether a subject needs no lesson any more in this match.</summary>
    private readonly Dictionary<string, bool> _known = [];

    private readonly Dictionary<string, int> _timesRead = [];
    private LessonArrows _arrows = null!;
    private SceneObject? _reader;
    private TutorialContextualTipViewController? _lion;
    private Speech? _now;

    /// <summary>The most urgent of the lion's lessons. Its arrows stay after its text has ended, until another one is more urgent.</summary>
    private MatchLesson? _tip;

    private bool _isTipSaid;

    /// <summary>A lasting lesson that was replaced after its time. It may not interrupt others again while its condition still holds.</summary>
    private MatchLesson? _past;

    private MatchLesson? _next;
    private double _nextSince;
    private double _calmUntil;
    private double _fightsUntil;
    private int _health;

    /// <summary>The lesson that was interrupted last. When it appears again, it is nothing new, and the lion makes no sound.</summary>
    private MatchLesson? _interrupted;

    /// <summary>Key of the text from the scripted steps of a player's first match. Lessons wait while it is not empty.</summary>
    public string Script
    {
        get;
        set
        {
            field = value;
            if (value.Length > 0 && !IsAnswering)
                Interrupt();
        }
    } = "";

    /// <summary>The text that the player can read now; empty if there is none.</summary>
    public string Text => _now is { Place: LessonPlace.Ground or LessonPlace.News, Lesson.Message: var news } ? news : _now?.Text ?? (Script.Length > 0 ? Localize(Script) : "");

    /// <summary>The place where the text shows; null if there is none.</summary>
    public LessonPlace? Place => _now?.Place ?? (Script.Length > 0 ? LessonPlace.Lion : null);

    /// <summary>Whether the present text says why a control has refused an action. It comes before all lessons.</summary>
    public bool IsAnswering => _now is { IsAnswer: true };

    /// <summary>Adds the lion with his lessons.</summary>
    public void Bring(TutorialContextualTipViewController lion, IEnumerable<BaseTutorialContextualTip> tips)
    {
        DismissLion();
        _lion = lion;
        Learn(tips);
    }

    public void DismissLion()
    {
        if (_now is { Place: LessonPlace.Lion })
            End(isRead: false);

        (_lion, _tip) = (null, null);
        _candidates.RemoveAll(static candidate => candidate.Lesson.Place == LessonPlace.Lion);
        _arrows.Follow(null);
    }

    /// <summary>Says at once why a control refuses an action, or what the player can do instead.</summary>
    /// <param name="holds">Returns whether the text is still true.</param>
    public void Answer(RectTransform control, string key, Func<bool>? holds = null)
    {
        if (!IsActiveAndEnabled)
            return;

        Interrupt();
        var same = _candidates.Find(candidate => candidate.Lesson.MessageKey == key)?.Lesson;
        Begin(new Speech(same, LessonPlace.Control, Localize(key), Runtime.Current.Time.Now, SecondsOfAnswer) { Control = control, Holds = holds, IsAnswer = true });
    }

    /// <summary>Starts a lesson at once that the caller itself shows. Returns false if the player knows it, or is reading something more urgent.</summary>
    public bool Begin<TLesson>() where TLesson : MatchLesson
    {
        var now = Runtime.Current.Time.Now;
        var lesson = _candidates.Find(static candidate => candidate.Lesson is TLesson)?.Lesson;
        if (!lesson.Exists() || !FindReader().Exists() || Script.Length > 0 || IsKnown(lesson)
            || (_now != null && now < _now.Until && (_now.IsAnswer || _now.Lesson!.Priority >= lesson.Priority)))
            return false;

        Begin(lesson);
        return true;
    }

    /// <summary>Whether this lesson shows now.</summary>
    public bool Tells<TLesson>() where TLesson : MatchLesson => _now?.Lesson is TLesson;

    protected override void Awake()
    {
        Runtime.Current.Set(this);
        _arrows = new LessonArrows(_view);
    }

    /// <summary>Adds the view's own lessons, now that the controls know their slots.</summary>
    protected override void Start() => Learn(_lessons.Where(lesson => lesson.Place != LessonPlace.Lion || _lion == null));

    protected override void Update()
    {
        var reader = FindReader();
        if (!reader.Exists())
        {
            Stop();
            return;
        }

        if (_reader != reader)
            Meet(reader);

        var now = Runtime.Current.Time.Now;
        var health = reader.GetComponent<HealthController>()!.CurrentHealth;
        if (health < _health)
            _fightsUntil = now + SecondsAfterHit;

        _health = health;
        if (_now is { IsTrue: false })
        {
            var isRead = now >= _now.Since + SecondsToNotice;
            if (!isRead && _now.Lesson.Exists())
                _now.Lesson.TimesInterrupted++;

            Rest(_now.Lesson, SecondsAfterGlimpse);
            End(isRead);
        }

        var next = Script.Length > 0 || !BattleStartView.IsOver ? null : Choose(now);
        if (_next != next)
            (_next, _nextSince) = (next, now);

        var isOver = _now != null && now >= _now.Until;
        var lasting = _now is { Lesson: { IsLasting: true } told } ? told : null;
        var wait = next is { Place: LessonPlace.Lion, IsImmediate: false } ? SecondsToCross : SecondsToWait;
        if (next.Exists() && now >= _nextSince + wait && MayBegin(next, now, isOver, lasting.Exists()) && next.IsReadyToShow)
        {
            _past = isOver ? lasting : _past;
            Begin(next);
        }
        else if (isOver && (!lasting.Exists() || (lasting.Place == LessonPlace.Lion && lasting != _tip)))
        {
            End(isRead: true, fades: true);
        }

        Titles.IsQuiet = Place != LessonPlace.Ground;
        _arrows.Follow(_tip);
    }

    protected override void OnDisable()
    {
        Stop();
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        _arrows.Dispose();
        base.OnDestroy();
    }

    private void Learn(IEnumerable<MatchLesson> lessons)
    {
        foreach (var lesson in lessons)
        {
            // Lessons are copied, because they store what has happened in this match.
            var copy = lesson.Copy();
            (copy as HudLesson)?.Watch(_view);
            if (_reader.Exists())
                copy.Setup(_reader, GameCore.Instance!.RedZoneHolder);

            _candidates.Add(new Candidate(copy));
        }
    }

    private void Meet(SceneObject reader)
    {
        _reader = reader;
        foreach (var candidate in _candidates)
            candidate.Lesson.Setup(reader, GameCore.Instance!.RedZoneHolder);
    }

    /// <summary>Returns the player's animal if lessons make sense: it is alive, controlled by the player and visible.</summary>
    private SceneObject? FindReader() =>
        MainPlayer is { InventoryHolder.IsLocal: true, Behaviour: var own } && own.Exists() && GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running }
        && Wireframe.CurrentLoadingViewController == null && own.GetComponent<HealthController>()?.IsDead() != true
            ? own.SceneObject
            : null;

    /// <summary>Returns the most urgent lesson whose condition holds and that the player does not know.</summary>
    private MatchLesson? Choose(double now)
    {
        MatchLesson? best = null, tip = null;
        foreach (var candidate in _candidates)
        {
            var lesson = candidate.Lesson;
            if (!candidate.Look(now) || IsKnown(lesson))
            {
                (_past, _interrupted) = (lesson == _past ? null : _past, lesson == _interrupted ? null : _interrupted);
                continue;
            }

            // Each thing on the ground has a text of its own, so these texts need no rest between them.
            var restsUntil = lesson.Place == LessonPlace.Ground ? _fightsUntil : lesson.RestsUntil;
            if (lesson.Place == LessonPlace.Lion)
                tip = (tip.Exists() && tip.Priority >= lesson.Priority) || (IsToldOften(lesson) && !lesson.HasArrows) ? tip : lesson;
            else if (lesson != _now?.Lesson && now >= restsUntil && !(best.Exists() && best.Priority >= lesson.Priority))
                best = lesson;
        }

        // While the lion is talking, he does not switch to another of his lessons.
        var isTalking = _now is { Place: LessonPlace.Lion } && now < _now.Until;
        if (!isTalking && _tip != tip)
            (_tip, _isTipSaid) = (tip, false);

        return _lion != null && _tip.Exists() && MaySay(_tip, now) && !(best.Exists() && best.Priority > _tip.Priority) ? _tip : best;
    }

    private bool MaySay(MatchLesson tip, double now) =>
        !_isTipSaid && tip != _now?.Lesson && now >= tip.RestsUntil && !IsToldOften(tip);

    private static bool IsToldOften(MatchLesson tip) => tip.TimesTold + tip.TimesInterrupted >= MostTellings;

    private bool MayBegin(MatchLesson next, double now, bool isOver, bool isLasting)
    {
        if (next.IsImmediate)
            return _now == null || isOver || (now >= _nextSince + SecondsToInterrupt && MayInterrupt(next));

        var isCalm = now >= (next.Place == LessonPlace.Lion ? Math.Max(_calmUntil, _fightsUntil) : _calmUntil);
        return isCalm && (_now == null || (isOver && isLasting));
    }

    private bool MayInterrupt(MatchLesson next) =>
        next != _past && _now is { IsAnswer: false, Lesson: { } present } && next.Priority > present.Priority
        && (next.Place != LessonPlace.Lion || present.Place != LessonPlace.Lion);

    private void Begin(MatchLesson lesson)
    {
        Interrupt();
        Begin(new Speech(lesson, lesson.Place, lesson.Message, Runtime.Current.Time.Now, lesson.Seconds) { Control = lesson is ControlLesson { Control: var control } && control.Exists() ? control.RectTransform : null });
    }

    private void Begin(Speech speech)
    {
        _now = speech;
        if (speech.Control.Exists())
            _view.Note.Show(speech.Control, speech.Text);
        else if (speech.Place == LessonPlace.Lion)
            _lion!.Say(speech.Lesson!.MessageKey, isAnimated: speech.Lesson != _interrupted);
    }

    /// <summary>Ends the present text at once, without fading, to make room for another one.</summary>
    private void Interrupt()
    {
        var past = _now?.Lesson;
        if (past.Exists() && Runtime.Current.Time.Now - _now!.Since is >= SecondsToNotice and var seconds)
            past.SecondsRead += seconds;

        var isRead = past.Exists() && past.SecondsRead >= past.Seconds * ShareToRead;
        End(isRead);
        if (past.Exists())
        {
            _interrupted = isRead ? null : past;
            past.TimesInterrupted += isRead ? 0 : 1;
        }

        _view.Note.Hide(fades: false);
    }

    /// <param name="fades">Fades the text out, if no other one follows and it is still true.</param>
    private void End(bool isRead, bool fades = false)
    {
        if (_now is not { } past)
            return;

        // The match may have destroyed the note and the lion already.
        _now = null;
        if (past.Place == LessonPlace.Control && _view.Note.Exists())
            _view.Note.Hide(fades);
        else if (past.Place == LessonPlace.Lion && _lion?.ViewSceneObject.Exists() == true)
            _lion.Say("", isAnimated: false);

        if (isRead && past.Lesson.Exists())
            Count(past.Lesson);
    }

    private void Stop()
    {
        if (_now != null)
            End(isRead: Runtime.Current.Time.Now >= _now.Since + SecondsToNotice);

        Titles.IsQuiet = false;
        _arrows.Follow(null);
    }

    private void Count(MatchLesson lesson)
    {
        lesson.SecondsRead = 0;
        lesson.OnTold();
        Rest(lesson, SecondsToRest);
        _calmUntil = Runtime.Current.Time.Now + SecondsOfCalm;
        _isTipSaid |= lesson == _tip && !lesson.IsLasting;
        if (lesson.Subject is not { Length: > 0 } subject)
            return;

        var times = _timesRead[subject] = _timesRead.GetValueOrDefault(subject) + 1;
        _known[subject] = times >= lesson.TimesInMatch;
        if (times == 1 && lesson.Matches > 0)
            PlayerPreferences.CountTellingOf(subject);
    }

    private static void Rest(MatchLesson? lesson, float seconds)
    {
        if (lesson.Exists())
            lesson.RestsUntil = Runtime.Current.Time.Now + seconds;
    }

    private bool IsKnown(MatchLesson lesson)
    {
        if (lesson.IsForNewcomers && (!MatchLesson.IsNewcomer || GameCore.Instance!.RefereeHolder.MatchType.IsOnboardingMatch()))
            return true;

        if (lesson.Subject is not { Length: > 0 } subject)
            return false;

        if (!_known.TryGetValue(subject, out var isKnown))
            _known[subject] = isKnown = lesson.Matches > 0 && PlayerPreferences.GetTimesToldOf(subject) >= lesson.Matches;

        return isKnown;
    }

    /// <summary>A text that is being shown.</summary>
    /// <param name="Lesson">Null for an answer that belongs to no lesson.</param>
    private sealed record Speech(MatchLesson? Lesson, LessonPlace Place, string Text, double Since, float Seconds)
    {
        public double Until => Since + Seconds;

        public RectTransform? Control { get; init; }

        public Func<bool>? Holds { get; init; }

        public bool IsAnswer { get; init; }

        public bool IsTrue => IsAnswer ? Holds?.Invoke() != false : Lesson!.IsStillTrue;
    }

    /// <summary>A lesson that may show. Its condition is checked only now and then.</summary>
    private sealed class Candidate(MatchLesson lesson)
    {
        private double _nextLook;
        private bool _isReady;

        public MatchLesson Lesson => lesson;

        public bool Look(double now)
        {
            if (now < _nextLook)
                return _isReady;

            _nextLook = now + lesson.SecondsBetweenLooks;
            return _isReady = lesson.IsReadyToShow;
        }
    }
}
