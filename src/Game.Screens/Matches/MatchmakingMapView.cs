using System.Numerics;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Match.Stickers;
using Game.Match.WorldHud;
using Game.Platform.Geometry;
using Game.Platform.Sound;
using Game.Screens.Hud;

namespace Game.Screens.Matches;

/// <summary>The map of the arena in the lobby, on which players see each other and choose where to land.</summary>
public sealed partial class MatchmakingMapView : UiBehaviour, IPointerClickHandler
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial PrestigeConfigObject Prestige { get; }

    /// <summary>Time over which new pins appear one after the other, slightly less than the interval of the server's updates.</summary>
    private const float SecondsToAppear = 0.95f * GameConstants.LandingPositionUpdateTickRate / GameConstants.TicksPerSecond;

    private const float ArrivalDistance = 6;

    private const float ShareOfPinInSight = 0.85f;

    private readonly List<PlayerPinView> _players = [];
    private readonly List<PlayerPinView> _guards = [];
    private readonly List<(Vector2 Place, PathDotView Dot)> _dots = [];
    private IReadOnlyList<LandingPositionData> _told = [];
    private ArenaMap? _map;
    private int _ownIndex = -1;
    private long _teamIndexes;
    private Vector3? _wish;
    private RedZoneCourse? _fire, _nextFire;
    private Func<Vector2, Vector2>? _project;

    [Part] private RawImage _picture = null!;
    [Part] private Image _land = null!;
    /// <summary>What burns from the first moment on, and what burns soon.</summary>
    [Part] private SafeZone _zone = null!, _nextZone = null!;
    [Part] private MatchmakingInfraredVision _infrared = null!;
    [Part] private RectTransform _path = null!;
    [Part] private RectTransform _pins = null!;
    [Part] private RectTransform _flag = null!;
    [Part] private RectTransform _landing = null!;

    /// <summary>Raised with the position on the ground that the player has tapped.</summary>
    public event Action<Vector3>? OnSetPlayerPosition;

    private PlayerPinView? Own => _ownIndex >= 0 && _ownIndex < _players.Count ? _players[_ownIndex] : null;

    /// <summary>Updates the positions of all players and guards.</summary>
    /// <param name="ownIndex">The index of the player in the list.</param>
    /// <param name="teamIndexes">A bit mask of the indices of the player's team.</param>
    public void UpdatePositions(IReadOnlyList<LandingPositionData> players, IReadOnlyList<LandingPositionData> guards, int ownIndex, long teamIndexes)
    {
        (_ownIndex, _teamIndexes, _told) = (ownIndex, teamIndexes, players);
        UpdatePins(_guards, guards, index => guards[index].CharId?.Contains("unique", StringComparison.Ordinal) == true ? PinKind.LegendaryGuard : PinKind.Guard);
        UpdatePins(_players, players, index => index == ownIndex ? PinKind.Own : (teamIndexes >> index & 1) != 0 ? PinKind.Team : PinKind.Opponent);

        // Pins nearer to the lower edge cover those behind them. The player's own pin covers all others.
        foreach (var pin in _guards.Concat(_players).OrderByDescending(static pin => pin.Place.Y))
            pin.Transform.SetAsLastSibling();

        var own = Own;
        if (!own.Exists())
            return;

        own.Transform.SetAsLastSibling();
        if (_wish is { } wish)
        {
            _wish = null;
            OnSetPlayerPosition?.Invoke(wish);
        }
    }

    /// <summary>Shows the path of the player's animal, with a flag at its end.</summary>
    public void DrawPath(Vector2[]? path)
    {
        foreach (var (_, dot) in _dots)
            dot.SceneObject.Destroy();

        _dots.Clear();
        if (path is not { Length: > 0 })
        {
            _flag.SceneObject.SetActive(false);
            return;
        }

        foreach (var place in path.AsSpan(0, path.Length - 1))
            _dots.Add((place, Create<PathDotView>(_path, place)));

        PlantFlag(path[^1]);
    }

    /// <summary>Marks where the player will land if the time is too short for the whole path, and fades the rest of the path.</summary>
    /// <param name="from">The player's present position. The pin follows a little later.</param>
    /// <param name="reach">The distance that the player can still run.</param>
    /// <returns>Whether the target is out of reach.</returns>
    public bool ShowReach(Vector2 from, float reach)
    {
        var (at, landing) = (from, (Vector2?)null);
        var nearest = _dots.Count > 0 ? _dots.MinBy(step => Vector2.DistanceSquared(step.Place, from)).Dot : null;
        var isAhead = false;
        foreach (var (place, dot) in _dots)
        {
            isAhead |= ReferenceEquals(dot, nearest);
            if (!isAhead)
                continue;

            var length = Vector2.Distance(at, place);
            if (landing == null && reach < length)
                landing = Vector2.Lerp(at, place, reach / length);

            dot.IsOutOfReach = landing != null;
            (at, reach) = (place, reach - length);
        }

        _landing.SceneObject.SetActive(landing != null);
        if (landing is { } mark)
            _landing.AnchoredPosition = Project(mark);

        return landing != null;
    }

    public void ShowStickers(IReadOnlyList<LandingStickerData> stickers)
    {
        var config = Assets.Load<StickersConfigObject>("StickersConfigData")!;
        foreach (var sticker in stickers)
        {
            if (sticker.PlayerIndex >= _players.Count || sticker.Type is not { } type)
                continue;

            var (pin, player) = (_players[sticker.PlayerIndex], _told[sticker.PlayerIndex]);
            var view = pin.GetComponentInChildren<StickerView>() is { } shown ? shown : Assets.Load<StickerView>()!.SceneObject.Instantiate(pin.SceneObject).GetComponent<StickerView>()!;
            view.ShowSticker(config.GetStickerData(type, player.IsSubscriber));
            if (FindCharacter(player) is var character && character.Exists())
                Say(character, config.GetStickerSound(type)).Forget();
        }
    }

    /// <summary>Chooses a target on the land. If the player's animal has not joined yet, the target is sent later.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (_map == null || !CanvasPoints.TryFindLocal(_pins, pointer.Position, out var point))
            return;

        var place = _map.FindGround((point - _pins.Rect.Min) / _pins.Rect.Size);
        PlantFlag(place);
        if (Own.Exists())
            OnSetPlayerPosition?.Invoke(place.ToVector3());
        else
            _wish = place.ToVector3();
    }

    /// <summary>Shows the areas that burn first, so that players do not land in them by accident.</summary>
    /// <param name="start">The fire as the match begins; none in modes without fire.</param>
    /// <param name="soon">The fire some seconds later.</param>
    public void ShowFire(RedZoneCourse? start, RedZoneCourse? soon)
    {
        (_fire, _nextFire) = (start, soon);
        _zone.SceneObject.SetActive(start != null);
        _nextZone.SceneObject.SetActive(soon != null);
    }

    /// <summary>Renders the picture of the arena again.</summary>
    public void ShowPicture()
    {
        _map = ArenaMap.Find();
        _map?.Show(_picture);
        _land.Sprite = _map?.DryLand;
    }

    protected override void Awake() => ShowPicture();

    protected override void LateUpdate()
    {
        _infrared.UpdateData(_project ??= Project);
        foreach (var pin in _guards)
            pin.RectTransform.AnchoredPosition = Project(pin.Place);
        foreach (var pin in _players)
            pin.RectTransform.AnchoredPosition = Project(pin.Place);

        Surround(_zone, _fire);
        Surround(_nextZone, _nextFire);
        var own = Own;
        if (_map == null || !own.Exists())
            return;

        KeepMatesInSight(own);
        LeaveBehind(own.Place);
    }

    private void Surround(SafeZone zone, RedZoneCourse? fire)
    {
        if (_map != null && fire != null)
            zone.Set((_map.Project(fire.Center.ToVector2()) - new Vector2(0.5f)) * _pins.Rect.Size, fire.Radius / _map.Land.Width * _pins.Rect.Width, fleeing: null);
    }

    /// <summary>Moves the pins of team mates aside. A team starts in one place, where the player's own pin would cover them.</summary>
    private void KeepMatesInSight(PlayerPinView own)
    {
        var side = -1f;
        for (var i = 0; i < _players.Count; i++)
        {
            if (i == _ownIndex || (_teamIndexes >> i & 1) == 0)
                continue;

            var pin = _players[i].RectTransform;
            var (away, least) = (pin.AnchoredPosition - own.RectTransform.AnchoredPosition, own.RectTransform.SizeDelta.X * ShareOfPinInSight);
            if (away.Length() < least)
                pin.AnchoredPosition = own.RectTransform.AnchoredPosition + Vector2.Normalize(away + new Vector2(side * (least - away.Length() + 0.01f), 0)) * least;

            side = -side;
        }
    }

    /// <summary>Shows the flag at once. The path follows with the answer of the server.</summary>
    private void PlantFlag(Vector2 place)
    {
        _flag.SceneObject.SetActive(true);
        _flag.AnchoredPosition = Project(place);
    }

    private static CharacterObject? FindCharacter(LandingPositionData data) => Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacterByKey(data.CharId ?? "", data.SkinId);

    /// <summary>Plays the sound of a sticker in the animal's own voice.</summary>
    private static async Task Say(CharacterObject character, SoundType sound)
    {
        await character.LoadVoice();
        character.GetSoundEvent(sound).Play();
    }

    /// <summary>Removes the part of the path that the player has already run.</summary>
    private void LeaveBehind(Vector2 place)
    {
        for (var i = _dots.Count - 1; i >= 0; i--)
        {
            if (Vector2.Distance(_dots[i].Place, place) > ArrivalDistance)
                continue;

            _dots[i].Dot.SceneObject.Destroy();
            _dots.RemoveAt(i);
        }

        if (Vector2.Distance(_flag.AnchoredPosition, Project(place)) < ArrivalDistance / _map!.Land.Width * _pins.Rect.Width)
            _flag.SceneObject.SetActive(false);
    }

    private void UpdatePins(List<PlayerPinView> pins, IReadOnlyList<LandingPositionData> positions, Func<int, PinKind> kindOf)
    {
        var known = pins.Count;
        for (var i = 0; i < positions.Count; i++)
        {
            var (character, place) = (FindCharacter(positions[i]), positions[i].Position);
            if (i >= pins.Count)
            {
                var kind = kindOf(i);
                pins.Add(Create<PlayerPinView>(_pins, place));
                pins[i].Setup(kind, place, Prestige[positions[i].PrestigeTitle].PreMatchFrame, kind is PinKind.Own or PinKind.Team ? 0 : (i - known) * SecondsToAppear / (positions.Count - known));
            }

            pins[i].SetImage(character.Exists() ? character.CharFace : null);
            pins[i].Target = place;
        }
    }

    private T Create<T>(RectTransform parent, Vector2 place) where T : UiBehaviour
    {
        var made = Assets.Load<T>()!.SceneObject.Instantiate(parent.SceneObject).GetComponent<T>()!;
        made.RectTransform.AnchoredPosition = Project(place);
        return made;
    }

    /// <summary>Converts a position on the ground to one on the map, from its lower left corner.</summary>
    private Vector2 Project(Vector2 place) => _map == null ? Vector2.Zero : _map.Project(place) * _pins.Rect.Size;
}

/// <summary>One dot of a path on the landing map.</summary>
public sealed partial class PathDotView : UiBehaviour
{
    private const float UnreachableOpacity = 0.35f;

    [Bind] public partial bool IsOutOfReach { get; set; }

    [Bind] public float Alpha => IsOutOfReach ? UnreachableOpacity : 1;
}
