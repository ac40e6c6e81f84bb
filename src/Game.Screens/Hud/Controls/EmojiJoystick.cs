using System.Numerics;
using Engine.Ui;
using Game.Match.Stickers;

namespace Game.Screens.Hud;

/// <summary>Sends stickers. A tap sends the last one; holding the finger down opens a wheel of all stickers, to choose one by direction.</summary>
public sealed partial class EmojiJoystick : Joystick
{
    private const float FocusScale = 1.5f;
    private const float FocusSeconds = 0.1f;

    /// <summary>A smaller deflection, as a share of the full one, selects no sticker.</summary>
    private const float ShortestChoice = 0.3f;

    private const float HalfCircle = 180;

    private static readonly string[] TeamEmojis = ["team_danger", "team_follow", "team_ok"];
    private static readonly string[] DefaultEmojis = ["default_type0", "default_type1", "default_type2"];

    private readonly List<RectTransform> _sectors = [];
    private string[] _currentEmojis = [];
    private StickersConfigObject _stickers = null!;
    private int _currentStickerIndex = -1;
    private int _focused = -1;
    private bool _hasStartedTouch;
    private float _time;

    /// <summary>How long a finger has to rest until the wheel opens.</summary>
    [Field] private float _secondsToOpenMenu = 0.2f;

    [Field] private float _menuRadius = 205;

    /// <summary>Elements that are hidden while the wheel covers them.</summary>
    [Field] private CanvasGroup[] _neighbours = [];

    /// <summary>The background of stickers with a message for the team.</summary>
    [Field] private PanelLook? _teamLook;

    private PanelLook? _plainLook;
    [Field] private RectTransform _menu = null!;

    /// <summary>The template of a sticker in the wheel. Its first child is the picture.</summary>
    [Field] private RectTransform _emojiIcon = null!;

    /// <summary>Raised when a finger that has chosen a sticker leaves the screen, with whether it has returned to the middle to cancel.</summary>
    public event Action<string, bool>? OnDragRelease;

    public event Action<string>? OnClick;

    /// <summary>The stickers of the wheel, from the top to the bottom.</summary>
    public string[] CurrentEmojis => _currentEmojis.Length > 0 ? _currentEmojis : DefaultEmojis;

    /// <param name="emojis">The player's own stickers. In team matches, the team stickers come before them.</param>
    public void Setup(string[] emojis, StickersConfigObject stickers, bool isTeamMatch)
    {
        _stickers = stickers;
        Setup(isTeamMatch ? [.. TeamEmojis, .. emojis] : emojis);
    }

    public void Setup(string[] emojis)
    {
        _currentEmojis = emojis;
        while (_sectors.Count < CurrentEmojis.Length)
            _sectors.Add((RectTransform)_emojiIcon.SceneObject.Instantiate(_menu.SceneObject).Transform);

        for (var i = 0; i < _sectors.Count; i++)
        {
            _sectors[i].SceneObject.SetActive(i < CurrentEmojis.Length);
            if (i < CurrentEmojis.Length)
                Show(_sectors[i], i);
        }

        SetCurrentSticker(_currentStickerIndex < 0 ? 1 : _currentStickerIndex);
        _menu.SceneObject.SetActive(false);
    }

    /// <summary>Replaces one sticker by another.</summary>
    public void ChangeStickerType(string oldType, string newType)
    {
        var index = Array.IndexOf(_currentEmojis, oldType);
        if (index >= 0)
            Setup([.. _currentEmojis[..index], newType, .. _currentEmojis[(index + 1)..]]);
    }

    /// <summary>The index of the sticker in a direction. The wheel is on the left side; other directions select its first or last sticker.</summary>
    public static int FindSector(Vector2 direction, int count)
    {
        var angle = MathF.Atan2(direction.Y, direction.X) * (HalfCircle / MathF.PI);
        if (angle < 0)
            angle += 2 * HalfCircle;

        return angle <= 90 ? 0 : Math.Min((int)((angle - 90) / (HalfCircle / count)), count - 1);
    }

    protected override float CancelRadius => 50;

    protected override void Update()
    {
        if (!_hasStartedTouch)
            return;

        _time += Runtime.Current.Time.Delta;
        if (_time > _secondsToOpenMenu && !IsDragging)
            SetMenuOpen(true);

        if (IsDragging || _menu.SceneObject.ActiveSelf)
            Focus(Direction.Length() > ShortestChoice ? FindSector(Direction, CurrentEmojis.Length) : -1);
    }

    protected override void Awake()
    {
        base.Awake();
        _emojiIcon.SceneObject.SetActive(false);
        _menu.SceneObject.SetActive(false);
    }

    protected override void OnToucheBegan(Vector2 eventPosition)
    {
        UpdateHandlePosition(eventPosition - InitialTouchPosition);

        // The stickers come with the player's animal, later than the map of the lobby.
        _hasStartedTouch = _sectors.Count > 0;
    }

    protected override void OnToucheMoved(Vector2 eventPosition) => UpdateHandlePosition(eventPosition - InitialTouchPosition);

    protected override void OnToucheEnded(Vector2 eventPosition)
    {
        if (!_hasStartedTouch)
            return;

        var isCancelled = IsDragging && IsPositionInsideCancelButton(eventPosition - InitialTouchPosition);
        if (!isCancelled && (IsDragging || _focused >= 0))
            SetCurrentSticker(FindSector(Direction, CurrentEmojis.Length));

        if (IsDragging)
            OnDragRelease?.Invoke(CurrentEmojis[_currentStickerIndex], isCancelled);
        else
            OnClick?.Invoke(CurrentEmojis[_currentStickerIndex]);
    }

    protected override void PointerUp()
    {
        (_hasStartedTouch, _time) = (false, 0);
        Focus(-1);
        SetMenuOpen(false);
        base.PointerUp();
    }

    /// <summary>The scale of stickers. It shrinks with their number, so that the wheel keeps its size.</summary>
    private float RestingScale => MathF.Min(MathF.PI * _menuRadius / (CurrentEmojis.Length * _emojiIcon.Size.X), 1);

    private void SetMenuOpen(bool isOpen)
    {
        _menu.SceneObject.SetActive(isOpen);
        foreach (var neighbour in _neighbours)
            neighbour.Alpha = isOpen ? 0 : 1;
    }

    private void SetCurrentSticker(int index) => _currentStickerIndex = Math.Min(index, CurrentEmojis.Length - 1);

    private void Show(RectTransform sector, int index)
    {
        var angle = (index + 0.5f) * MathF.PI / CurrentEmojis.Length;
        sector.AnchoredPosition = new Vector2(-MathF.Sin(angle), MathF.Cos(angle)) * _menuRadius;
        sector.LocalScale = new Vector3(RestingScale);
        sector.GetChild(0).GetComponent<Image>()!.Sprite = _stickers.GetStickerSprite(CurrentEmojis[index]);
        if (!_teamLook.Exists() || sector.GetComponent<Panel>() is not { } panel)
            return;

        _plainLook = _plainLook.Exists() ? _plainLook : panel.Look;
        panel.Look = _stickers.IsTeamSticker(CurrentEmojis[index]) ? _teamLook : _plainLook;
    }

    private void Focus(int index)
    {
        if (_focused == index)
            return;

        if (_focused >= 0)
            _sectors[_focused].TweenScale(RestingScale, FocusSeconds);

        if (index >= 0)
            _sectors[index].TweenScale(new Vector3(FocusScale), FocusSeconds);

        _focused = index;
    }
}
