using System.Numerics;
using Engine.Input;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Game.Platform.Pools;

namespace Game.Screens.Hud;

/// <summary>
/// The map of the area around the player. A tap enlarges it to the whole arena. It shows team mates, the closing zone, and infrared detections.
/// </summary>
public sealed partial class MiniMapViewController : UiBehaviour, IPointerClickHandler, IScreenControl
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial EventSystem Events { get; }

    private const Key MapKey = Key.M;

    private static readonly Color FallenColor = new(1, 0, 0);

    /// <summary>Size of the closed map in design units, and the width of the arena that it shows in world units.</summary>
    [Field] private float _closedMapImageSize = 280;
    [Field] private float _closedSpan = 90;
    [Field] private float _openMapImageSize = 1010;

    /// <summary>Space that the open map leaves free for other elements.</summary>
    [Field] private Padding _openRoom;

    [Field] private float _closedOpacity = 0.92f;
    [Field] private float _animationSpeed = 0.3f;

    [Field] private PanelLook _teamLook = null!;

    [Part] private CanvasGroup _window = null!;
    [Part] private RectTransform _land = null!;
    [Part] private RawImage _picture = null!;
    [Part] private SafeZone _zone = null!;
    [Part] private MinimapIcon _player = null!;
    [Part] private SceneObject _zoomCorner = null!;
    [Part] private SceneObject _openedMask = null!;
    [Part] private MiniMapInfraredVision _infrared = null!;

    private readonly Dictionary<uint, MinimapIcon> _icons = [];
    private readonly List<uint> _gone = [];
    private ArenaMap? _map;
    private ComponentPool<MinimapIcon> _iconPool = null!;
    private Vector2 _closedPosition;
    private float _openness;
    private string _playerKey = "";

    public bool IsClosed { get; private set; } = true;

    /// <summary>Only the open map blocks mouse clicks, so that the closed one does not prevent shots.</summary>
    public bool Meets(MouseButton button) => !IsClosed;

    private RectTransform Window => (RectTransform)_window.Transform;

    public void OnPointerClick(PointerEvent pointer) => OnClickInMap();

    /// <summary>Opens the map, or closes it.</summary>
    public void OnClickInMap()
    {
        IsClosed = !IsClosed;
        _zoomCorner.SetActive(IsClosed);
        _openedMask.SetActive(!IsClosed);
    }

    /// <summary>Renders the arena again, in its present state.</summary>
    public void ShowPicture() => _map?.Show(_picture, beyond: _closedSpan / 2);

    /// <summary>Converts a position in the arena to one on the map.</summary>
    public Vector2 Project(Vector3 place) => (_map!.Project(place.ToVector2()) - new Vector2(0.5f)) * _land.Size;

    /// <summary>Converts a length in the arena to one on the map.</summary>
    public float Project(float length) => length / _map!.Land.Width * _land.Size.X;

    /// <param name="look">The background of the picture; none for items.</param>
    public MinimapIcon CreateIcon(Transform parent, Sprite? sprite, PanelLook? look)
    {
        var icon = _iconPool.Get(parent);
        (icon.Image.Sprite, icon.Image.Color, icon.Frame.Look) = (sprite, Color.White, look);
        icon.DisableHealth();
        return icon;
    }

    public void ReturnIcon(MinimapIcon icon) => _iconPool.Add(icon);

    protected override void Awake()
    {
        _closedPosition = Window.AnchoredPosition;
        _iconPool = new ComponentPool<MinimapIcon>(_player, Transform);
        _map = ArenaMap.Find();
        ShowPicture();
    }


    protected override void LateUpdate()
    {
        var player = MainPlayer?.Behaviour;
        // Hidden in the lobby, which has a map of its own.
        var isShown = _map != null && player.Exists() && GameCore.MatchReferee is { State: var state } && state.HasStarted() && !(MainPlayer!.VisibilityHolder.Behaviour is { IsBlind: true });
        _window.SceneObject.SetActive(isShown);
        if (!isShown)
            return;

        if ((!IsClosed && Input.WasPressed(Key.Escape)) || (Input.WasPressed(MapKey) && !Events.IsTyping))
            OnClickInMap();

        Resize();
        ShowPlayer(player!);
        ShowTeam(player!);
        _infrared.UpdateData(this, player!, _player);
        if (!Core.Exists() || !GameCore.Enabled)
            return;

        var (center, radius, place) = (Core.RedZoneHolder.GetSafePosition(), Core.RedZoneHolder.GetSafeRadius(), player!.SceneObject.FindDrawnPlace().Position);
        _zone.Set(Project(center), MathF.Max(0, Project(radius)), WayToSafety.IsNeeded(place, center, radius) ? Project(place) : null);
    }

    /// <summary>Animates between the closed map, centred on the player, and the open one, which shows the whole arena.</summary>
    private void Resize()
    {
        var step = Runtime.Current.Time.UnscaledDelta / _animationSpeed;
        _openness = Math.Clamp(_openness + (IsClosed ? -step : step), 0, 1);
        var share = Easing.Evaluate(Ease.InOutQuad, _openness);
        var whole = RectTransform.Size;
        var room = whole - new Vector2(_openRoom.Sum(Axis.Horizontal), _openRoom.Sum(Axis.Vertical));
        var open = MathF.Min(_openMapImageSize, MathF.Min(room.X, room.Y));
        Window.SizeDelta = new Vector2(float.Lerp(_closedMapImageSize, open, share));
        Window.AnchoredPosition = Vector2.Lerp(_closedPosition, new Vector2(_openRoom.Left + room.X / 2, -_openRoom.Top - room.Y / 2), share);
        _window.Alpha = float.Lerp(_closedOpacity, 1, share);
        _land.SizeDelta = new Vector2(float.Lerp(_closedMapImageSize * _map!.Land.Width / _closedSpan, open, share));
        _land.AnchoredPosition = -Project(MainPlayer!.Behaviour!.SceneObject.FindDrawnPlace().Position) * (1 - share);
    }

    private void ShowPlayer(PlayerController player)
    {
        if (player.Profile is { } profile && _playerKey != profile.CharacterKey)
        {
            _playerKey = profile.CharacterKey;
            _player.Image.Sprite = IconOf(profile);
        }

        Place(_player, player);
    }

    private void ShowTeam(PlayerController player)
    {
        if (GameCore.TeamManager is not { } teams)
            return;

        _gone.Clear();
        _gone.AddRange(_icons.Keys);
        foreach (var member in teams.GetTeamObjects(player.NetId, strongOnly: false))
        {
            if (!member.Exists() || member.GetComponent<PlayerController>() is not { Profile: { } profile } mate || mate == player)
                continue;

            if (!_icons.TryGetValue(mate.NetId, out var icon))
            {
                _icons[mate.NetId] = icon = CreateIcon(_land, IconOf(profile), _teamLook);
                _player.Transform.SetAsLastSibling();
            }

            _gone.Remove(mate.NetId);
            Place(icon, mate);
        }

        foreach (var netId in _gone)
        {
            _icons.Remove(netId, out var icon);
            ReturnIcon(icon!);
        }
    }

    /// <summary>Moves a player's icon. Dead players are red.</summary>
    private void Place(MinimapIcon icon, PlayerController player)
    {
        icon.RectTransform.AnchoredPosition = Project(player.SceneObject.FindDrawnPlace().Position);
        icon.Image.Color = player.GetComponent<HealthController>() is { } health && health.IsDead() ? FallenColor : Color.White;
    }

    private static Sprite? IconOf(PlayerProfile profile) => GameCore.Config.Find<CharactersConfigObject>()!.GetCharIcon(profile.CharacterKey, profile.SkinId);
}
