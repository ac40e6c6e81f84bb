using System.Numerics;
using Engine.Ui;
using Game.Match.Stickers;

namespace Game.Screens.Hud;

/// <summary>Shows stickers: a tap the last one, a held finger all of them, to choose from by a direction.</summary>
public sealed partial class EmojiJoystick : Joystick
{
    private const float CancelRadius = 50;
    private const float FocusScale = 1.5f;
    private const float FocusSeconds = 0.1f;

    /// <summary>A finger that trembles chooses nothing.</summary>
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

    /// <summary>Seconds that a still finger waits for the choice.</summary>
    [Field] private float _secondsToOpenMenu = 0.2f;

    [Field] private float _menuRadius = 205;

    /// <summary>What lies where the choice opens, and has to give way.</summary>
    [Field] private CanvasGroup[] _neighbours = [];

    /// <summary>What is behind the stickers that say something to the team.</summary>
    [Field] private PanelLook? _teamLook;

    private PanelLook? _plainLook;
    [Field] private RectTransform _menu = null!;

    /// <summary>What one sticker of the choice looks like; its first child is the picture.</summary>
    [Field] private RectTransform _emojiIcon = null!;

    /// <summary>Raised when a finger leaves that chose, and whether it came back to cancel.</summary>
    public event Action<string, bool>? OnDragRelease;

    public event Action<string>? OnClick;

    /// <summary>What can be chosen, from the top to the bottom.</summary>
    public string[] CurrentEmojis => _currentEmojis.Length > 0 ? _currentEmojis : DefaultEmojis;

    /// <param name="emojis">The player's own stickers; those of teams come before them.</param>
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

    /// <summary>Puts another sticker in the place of one.</summary>
    public void ChangeStickerType(string oldType, string newType)
    {
        var index = Array.IndexOf(_currentEmojis, oldType);
        if (index >= 0)
            Setup([.. _currentEmojis[..index], newType, .. _currentEmojis[(index + 1)..]]);
    }

    /// <summary>The sticker in the direction of the finger: the wheel is to the left, the rest of the circle belongs to its ends.</summary>
    public static int FindSector(Vector2 direction, int count)
    {
        var angle = MathF.Atan2(direction.Y, direction.X) * (HalfCircle / MathF.PI);
        if (angle < 0)
            angle += 2 * HalfCircle;

        return angle <= 90 ? 0 : Math.Min((int)((angle - 90) / (HalfCircle / count)), count - 1);
    }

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
        _hasStartedTouch = true;
    }

    protected override void OnToucheMoved(Vector2 eventPosition) => UpdateHandlePosition(eventPosition - InitialTouchPosition);

    protected override void OnToucheEnded(Vector2 eventPosition)
    {
        if (IsDragging || _focused >= 0)
            SetCurrentSticker(FindSector(Direction, CurrentEmojis.Length));

        if (IsDragging)
            OnDragRelease?.Invoke(CurrentEmojis[_currentStickerIndex], ((eventPosition - InitialTouchPosition) / ParentScale).Length() < CancelRadius);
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

    /// <summary>Many stickers are smaller, so that the wheel is not.</summary>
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
