using Engine.Ui;
using Game.Metagame.Leagues;
using Game.Platform.Sound;
using Game.Screens.Navigation;

namespace Game.Screens.TrophyRoad;

/// <summary>Base class of views with a road, which the player can scroll.</summary>
public abstract partial class RoadView : TabView
{
    private const float SecondsToTravel = 0.625f;

    [Part] private List _road = null!;

    private RoadRunner? _followed;

    /// <summary>The place in the middle, with the width and scroll position at that time. Null once the player has scrolled.</summary>
    /// <remarks>The position is unknown until the road has arrived there.</remarks>
    private (float Place, float Width, float? Position)? _sight;

    /// <summary>Lets the player's figure run to its new place, and scrolls along unless the player is dragging the road.</summary>
    public async Task Follow(RoadRunner runner)
    {
        _followed = runner;
        await runner.Run(this);
        _followed = null;
    }

    /// <summary>Scrolls a place of the road to the middle.</summary>
    public void LookAt(float place, float seconds = SecondsToTravel, Ease ease = Ease.OutExpo)
    {
        var scroller = _road.Scroller;
        var width = scroller.ScrollRect.Viewport.Size.X;
        scroller.JumpToPosition(_road.FindMark(place) - width / 2, ease, seconds);
        _sight = (place, width, seconds > 0 ? null : scroller.ScrollPosition);
    }

    /// <summary>Scrolls a place to the middle, and completes when it is there.</summary>
    public async Task Travel(float place)
    {
        LookAt(place);
        await GameTask.Delay(SecondsToTravel);
    }

    protected override void LateUpdate()
    {
        if (_followed is { } runner && !_road.Scroller.ScrollRect.IsDragging)
            LookAt(runner.Place, seconds: 0);
        else if (_road.Scroller.ScrollRect.IsDragging)
            _sight = null;
        else if (_sight is { } sight && !_road.Scroller.IsJumping)
            Keep(sight.Place, sight.Width, sight.Position ?? _road.Scroller.ScrollPosition);
    }

    /// <summary>Keeps the same place in the middle when the view's width changes, as it does during the entry animation.</summary>
    private void Keep(float place, float width, float position)
    {
        if (MathF.Abs(_road.Scroller.ScrollPosition - position) > 1)
            _sight = null;
        else if (_road.Scroller.ScrollRect.Viewport.Size.X != width)
            LookAt(place, seconds: 0);
        else
            _sight = (place, width, position);
    }
}

/// <summary>Points at the player's figure when it is out of sight: <c>&lt;RoadCompass list="#road" place="{Road.Place}"/&gt;</c>.</summary>
public sealed partial class RoadCompass : UiBehaviour
{
    private const float Margin = 60;

    [Field] private List _list = null!;

    /// <summary>Whether the place is known. In the first frame after opening, it is not.</summary>
    private bool _knowsPlace;

    [Bind] public partial float Place { get; set; }

    [Bind] public partial bool IsBehind { get; private set; }
    [Bind] public partial bool IsAhead { get; private set; }

    /// <summary>Raised when the player taps the compass.</summary>
    [Field] public ObjectEvent OnClick { get; private set; } = new();

    protected override void OnEnable() => _knowsPlace = false;

    protected override void LateUpdate()
    {
        var scroller = _list.Scroller;
        var away = _list.FindMark(Place) - scroller.ScrollPosition;
        var points = _knowsPlace && !scroller.IsJumping;
        (IsBehind, IsAhead) = (points && away < -Margin, points && away > scroller.ScrollRect.Viewport.Size.X + Margin);
        _knowsPlace = true;
    }

    [Handler] private void Click() => OnClick.Invoke();
}

/// <summary>A step of a road with its reward: <c>&lt;RoadStepView step="{this}" onClick="Touch"/&gt;</c>.</summary>
public sealed partial class RoadStepView : Button
{
    [Part] private Bounce _stone = null!;

    private RoadStep? _seen;
    private bool _wasReached;

    [Bind] public partial RoadStep? Step { get; set; }

    protected override void Update()
    {
        base.Update();
        if (Step is not { } step)
            return;

        // The list reuses views for other steps, which must not trigger the animation.
        if (ReferenceEquals(_seen, step) && step.IsReached && !_wasReached)
        {
            _stone.Kick(0.4f);
            SoundsManager.Play(SoundType.TrophyTweenParticle, SceneObject);
        }

        (_seen, _wasReached) = (step, step.IsReached);
    }
}

/// <summary>A friend on the road. A tap shows the name.</summary>
public sealed partial class RoadFriendView : Button
{
    [Bind] public partial RoadFriend? Friend { get; set; }
}

/// <summary>
/// The heading above a league's part of the road, with the animals and items to find there:
/// <c>&lt;LeagueHeaderView league="{this}" onClick="ExplainLeague"/&gt;</c>.
/// </summary>
public sealed partial class LeagueHeaderView : Button
{
    [Bind] public partial RoadLeague? League { get; set; }
}

/// <summary>Repeats the things in a league's landscape over its whole width: <c>&lt;LeagueThings things="{Land.Trees}"/&gt;</c>.</summary>
public sealed partial class LeagueThings : UiBehaviour
{
    /// <summary>The width after which the things repeat, in design units.</summary>
    private const float Stretch = 1200;

    private float _width;

    [Bind] public partial IReadOnlyList<LeagueThing> Things { get; set; } = [];
    [Bind] public partial Color Color { get; set; } = Color.White;

    /// <summary>All things with their repetitions, as far as there is room.</summary>
    [Bind] public partial IReadOnlyList<LeagueThing> Shown { get; private set; } = [];

    protected override void LateUpdate()
    {
        if (RectTransform.Size.X == _width)
            return;

        _width = RectTransform.Size.X;
        Shown = [.. Enumerable.Range(0, (int)(_width / Stretch) + 1).SelectMany(stretch => Things.Select(thing => thing.Move(stretch * Stretch))).Where(thing => thing.Place.X + thing.Size.X / 2 < _width)];
    }

    partial void OnThingsChanged() => _width = 0;
}

/// <summary>The sign at the end of a road, which leads to that of another animal: <c>&lt;RoadSign road="{Road}" onClick="GoOn"/&gt;</c>.</summary>
public sealed partial class RoadSign : Button
{
    [Bind] public partial Road? Road { get; set; }

    [Bind] public string Label => Road?.Follower is { } next ? Localize("road_goes_on", next.Noun) : "";
    [Bind] public Sprite? Photo => Road?.Follower?.Photo;
}
