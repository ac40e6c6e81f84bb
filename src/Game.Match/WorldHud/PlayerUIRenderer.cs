using System.Globalization;
using System.Numerics;
using Engine.Ui;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Platform.Preferences;
using Protos;

namespace Game.Match.WorldHud;

/// <summary>The display above a player's animal, with name, level, health and warnings.</summary>
public sealed partial class PlayerUIRenderer : BaseUIRendererBehaviour
{
    [Dependency] private partial DeltaLevelConfig Badges { get; }
    [Dependency] private partial PrestigeConfigObject Prestige { get; }
    [Dependency] private partial PlayerPreferencesVolatile Preferences { get; }
    [Dependency] private partial Plates Plates { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const float SecondsOfNumber = 0.8f;
    private const float SecondsToFadeText = 0.15f;
    private const float SecondsOfWarning = 3;

    /// <summary>Seconds for which damage is added up to one number. Longer damage starts a new number.</summary>
    private const float SecondsOfSum = 1;

    /// <summary>The scale of minions' displays, so that they do not distract from their player.</summary>
    private const float MinionScale = 0.6f;

    /// <summary>The lowest opacity of the local player's display. It has to be legible in a bush, where the animal itself is faint.</summary>
    private const float LeastOpacityOfOwn = 0.85f;

    /// <summary>Distance between the end of the health bar and the middle of the number beside it.</summary>
    private const float DistanceToNumber = 56;

    /// <summary>Width of the level's badge beside the health bar.</summary>
    private const float BadgeWidth = 26;

    private static readonly Color OwnDamage = new(1, 0.42f, 0.36f);
    private static readonly Color OthersDamage = new(1, 0.95f, 0.72f);

    [Field] private Text _playerNameText = null!;
    [Field] private HealthBar _healthBar = null!;
    [Field] private RectTransform _barContainer = null!;
    [Field] private CanvasGroup _barGroup = null!;
    [Field] private Image _levelBadgeIcon = null!;
    [Field] private Image _prestigeLevelBg = null!;
    [Field] private Text _levelNumber = null!;
    [Field] private RectTransform _cooldownContainer = null!;
    [Field] private Image _cooldownBarImg = null!;
    /// <summary>Wings and a diamond, for players who have bought all upgrades of their animal.</summary>
    [Field] private RectTransform _charMaxOut = null!;

    [Field] private Color _charMaxOutBorderColor;
    [Field] private RectTransform _warningContainer = null!;
    [Field] private Image _warningImageTemplate = null!;

    /// <summary>The explanation beside the first warning.</summary>
    [Field] private Text _warningText = null!;

    [Field] private RectTransform _deathContainer = null!;
    [Field] private Text _deathText = null!;
    [Field] private Image _healMe = null!;
    [Field] private Text _damageNumber = null!;
    [Field] private Image _skillImage = null!;
    [Field] private HealthBarColorPalette _colorsPallete = null!;
    [Field] private Sprite? _guardBadge;

    /// <summary>The badge of the legendary guard, which players must recognise from afar.</summary>
    [Field] private Sprite? _legendaryBadge;

    [Field] private Color _legendaryNameColor;
    [Field] private Dictionary<WarningImageType, Sprite> _warningDictio = [];
    [Field] private Dictionary<StackType, StatusStackView> _stackDictionary = [];

    private readonly Dictionary<WarningImageType, Image> _enabledImages = [];
    private readonly Queue<Sprite> _waitingImages = new();
    private PlayerSide _side;
    private Color _usualCooldownColor;
    private Tween _cooldownTweener;
    private Tween _image;
    private float _sinceDamage = float.PositiveInfinity;
    private double _sumBegan;
    private int _damage;
    private bool _isCharMaxedOut;
    private bool _isKnockedDown;
    private bool _isKill;
    private bool _hasExplainedWarning;
    private bool _hasHealthToShow = true;
    private bool _hasCooldown;

    /// <summary>Whether this is the player that the viewer controls or watches.</summary>
    internal bool IsOwn => _side.IsHolder;

    internal Plate Plate { get; } = new();

    public void SetPlayerName(string name) => _playerNameText.Value = name;

    public void SetPlayerLevel(int level, int localPlayerLevel)
    {
        var delta = level - localPlayerLevel;
        var badge = _side.IsHolder ? Badges.GetLocalPlayerIcon() : _side.IsSameTeam ? Badges.GetIconByLevelDeltaForAlly(delta) : Badges.GetIconByLevelDeltaForEnemy(delta);
        _levelBadgeIcon.Sprite = _side.IsMinion ? null : _side.IsLegendary ? _legendaryBadge : _side.IsGuard ? _guardBadge : badge;
        _levelBadgeIcon.SceneObject.SetActive(_levelBadgeIcon.Sprite.Exists());
        var showsNumber = _side is { IsGuard: false, IsMinion: false } && Preferences.ShowLevelOnGameplay;
        _levelNumber.SceneObject.SetActive(showsNumber);
        if (showsNumber)
            _levelNumber.Value = (level + 1).ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Sets the frame of the level to that of the player's prestige title.</summary>
    public void SetPlayerPrestige(PrestigeTitle title)
    {
        _prestigeLevelBg.Sprite = _side.IsMinion || _side.IsGuard ? null : Prestige[title].Frame;
        _prestigeLevelBg.SceneObject.SetActive(_prestigeLevelBg.Sprite.Exists());
    }

    public void SetPlayerMaxedOut(bool isCharMaxedOut)
    {
        _isCharMaxedOut = isCharMaxedOut && _side is { IsMinion: false, IsGuard: false };
        _charMaxOut.SceneObject.SetActive(_isCharMaxedOut);
        SetPlayerColors(_side);
    }

    public void SetPlayerColors(PlayerSide side)
    {
        _side = side;
        var colors = side.IsHolder || side.IsHolderChild ? _colorsPallete.PlayerColor : side.IsSameTeam ? _colorsPallete.TeamColor : _colorsPallete.EnemyColor;
        _healthBar.SetColors(colors, _isCharMaxedOut ? _charMaxOutBorderColor : colors.HealthBorderColor);
        _healthBar.HasDivisions = !side.IsBot || side.IsGuard;
        _playerNameText.Color = (side is { IsLegendary: true, IsSameTeam: false } ? _legendaryNameColor : colors.TextColor) with { A = Plate.NameOpacity };
        _barContainer.LocalScale = new Vector3(side.IsMinion ? MinionScale : 1);
        SetLocalPlayer(side.IsHolder);
        Refresh();
        ShowCooldown(_hasCooldown);
    }

    /// <summary>Hides name and health while the player is knocked down.</summary>
    public void SetKnockedDown(bool isKnockedDown)
    {
        _isKnockedDown = isKnockedDown;
        Refresh();
    }

    /// <summary>Adapts the length of the bar to the damage that the viewer would need to kill the player.</summary>
    public void RefreshBarSize(float level, float maxHealth, float localPlayerLevel)
    {
        var delta = (_side.IsGuard ? MathF.Max(level, 0) : level) - localPlayerLevel;
        var multiplier = LevelDifference.GetDamageMultiplier(delta);
        _healthBar.SetSize(maxHealth, delta > 0 ? multiplier : 1 / multiplier);
    }

    public void SetHealth(float health, float maxHealth, float initialMaxHealth, float shield, bool atOnce)
    {
        _healthBar.SetLost(initialMaxHealth - maxHealth);
        _healthBar.SetHealth(health, atOnce);
        _healthBar.SetShield(shield);
        _hasHealthToShow = !_side.IsMinion || health < maxHealth;
        Refresh();
    }

    public override void SetOpacity(float opacity) =>
        base.SetOpacity(_side.IsHolder && opacity > 0 ? MathF.Max(opacity, LeastOpacityOfOwn) : opacity);

    public void SetHealthPreview(float changeAmount, bool enable) => _healthBar.SetPreview(enable ? changeAmount : 0);

    /// <summary>Shows a number on the free side of the health bar. Hits in quick succession add up to one number.</summary>
    public void ShowDamage(int damage)
    {
        if (damage <= 0)
            return;

        var now = Runtime.Current.Time.Now;
        var goesOn = _sinceDamage < SecondsOfNumber && now - _sumBegan < SecondsOfSum;
        (_damage, _sumBegan) = goesOn ? (_damage + damage, _sumBegan) : (damage, now);
        if (_sinceDamage >= SecondsOfNumber)
        {
            var way = _healthBar.Length / 2 + DistanceToNumber;
            var x = _healthBar.RectTransform.AnchoredPosition.X + (Plate.IsLeftOfOwn ? -way - BadgeWidth : way);
            _damageNumber.RectTransform.AnchoredPosition = _damageNumber.RectTransform.AnchoredPosition with { X = x };
        }

        _sinceDamage = 0;
        _damageNumber.Value = _damage.ToString("N0", CultureInfo.InvariantCulture);
        _damageNumber.SceneObject.SetActive(true);
        ShowNumber();
    }

    /// <summary>Fills or empties the bar of a skill.</summary>
    public void SetCooldown(bool active, float duration, float endValue, float elapsed = 0)
    {
        _cooldownTweener.Kill();
        ShowCooldown(active && duration > elapsed);
        if (!_hasCooldown)
            return;

        var passed = elapsed / duration;
        var start = endValue == 0 ? 1 - passed : passed;
        _cooldownTweener = Tween.Value(start, endValue, duration - elapsed, share => _cooldownBarImg.FillAmount = share)
            .Ease(Ease.Linear)
            .For(this)
            .OnComplete(() => ShowCooldown(false));
    }

    /// <summary>Changes the duration of the running bar.</summary>
    public void UpdateCooldown(bool active, float duration, float endValue) => SetCooldown(active, duration, endValue, _cooldownTweener.Elapsed);

    public void UpdateCooldown(float percentageLeft)
    {
        ShowCooldown(true);
        _cooldownBarImg.FillAmount = 1 - percentageLeft;
    }

    /// <param name="color">The colour; null for the usual one.</param>
    public void SetCooldownColor(Color? color)
    {
        _cooldownBarImg.Color = color ?? _usualCooldownColor;
        _cooldownBarImg.FillAmount = 0;
    }

    public Color GetCooldownColor() => _cooldownBarImg.Color;

    /// <summary>Hides the bar of a skill. The next player's bar has the usual colour again.</summary>
    public void ResetCooldown()
    {
        SetCooldown(active: false, duration: -1, endValue: 0);
        SetCooldownColor(null);
    }

    public void CreateWarningImage(WarningImageType type)
    {
        if (type == WarningImageType.ALL || _enabledImages.ContainsKey(type) || !_warningDictio.TryGetValue(type, out var picture))
            return;

        var image = _warningImageTemplate.SceneObject.Instantiate(_warningContainer.SceneObject).GetComponent<Image>()!;
        image.Sprite = picture;
        image.SceneObject.SetActive(true);
        image.Transform.SetAsFirstSibling();
        image.Transform.PunchScale(new Vector3(0.4f), 0.35f, vibrations: 3);
        _enabledImages.Add(type, image);
        // A viewer who only watches this player is not in danger, and needs no explanation.
        if (IsOwn && MainPlayer is not { IsLocal: false })
            ExplainWarning(type);
    }

    public void RemoveWarningImage(WarningImageType type)
    {
        if (type == WarningImageType.ALL)
        {
            foreach (var image in _enabledImages.Values)
                image.SceneObject.Destroy();

            _enabledImages.Clear();
        }
        else if (_enabledImages.Remove(type, out var image))
            image.SceneObject.Destroy();

        if (_enabledImages.Count == 0)
            _warningText.SceneObject.SetActive(false);
    }

    /// <summary>Shows the local player that they have killed this one.</summary>
    public void EnableKillImage(int points)
    {
        _deathText.Value = $"+{points}";
        SceneObject.SetActive(true);
        SwitchKillImage(true);
        _deathContainer.PunchScale(new Vector3(0.5f), 0.4f, vibrations: 3);
    }

    public void DisableKillImage() => SwitchKillImage(false);

    /// <summary>Shows teammates that the player needs help.</summary>
    public void SetHealMeVisible(bool visible) => _healMe.SceneObject.SetActive(visible);

    public void OnStackChanged(StackType type, int stacks)
    {
        if (_stackDictionary.TryGetValue(type, out var view))
            view.SetStacks(stacks);
    }

    /// <summary>Lets an icon rise above the player. Several icons follow one after another.</summary>
    public void AddGenericImage(Sprite? picture)
    {
        if (!picture.Exists())
            return;

        _waitingImages.Enqueue(picture);
        if (!_image.IsAlive)
            ShowNextImage();
    }

    /// <summary>Passes the size and position of the display to the layout; false while there is nothing to arrange.</summary>
    internal bool Measure()
    {
        if (!_barContainer.SceneObject.ActiveSelf || !IsSeen)
            return false;

        var health = AreaOf(_barContainer, _healthBar.Length + 2 * BadgeWidth, _barContainer.Rect.Height);
        var isWarned = _enabledImages.Count > 0;
        if (isWarned)
        {
            var warning = AreaOf(_warningContainer, _warningText.SceneObject.ActiveSelf ? _warningText.PreferredWidth + 2 * BadgeWidth : 0, _warningContainer.Rect.Height);
            health = Rect.FromMinMax(Vector2.Min(health.Min, warning.Min), Vector2.Max(health.Max, warning.Max));
        }

        (Plate.Health, Plate.IsOwn, Plate.IsMinor) = (health, _side.IsHolder, _side.IsMinion);
        Plate.NameSize = isWarned || _side.IsMinion ? Vector2.Zero : new Vector2(_playerNameText.PreferredWidth, _playerNameText.FontSize) * Transform.LocalScale.X;
        return true;
    }

    internal void FollowPlate()
    {
        (Lift, _barGroup.Alpha) = (Plate.Lift, Plate.HealthOpacity);
        if (_playerNameText.Color.A != Plate.NameOpacity)
            _playerNameText.Color = _playerNameText.Color with { A = Plate.NameOpacity };
    }

    protected override void Awake()
    {
        base.Awake();
        _usualCooldownColor = _cooldownBarImg.Color;
    }

    protected override void OnEnable() => Plates.Add(this);

    protected override void OnDisable() => Plates.Remove(this);

    protected override void Update()
    {
        if (_sinceDamage > SecondsOfNumber)
            return;

        _sinceDamage += Runtime.Current.Time.Delta;
        if (_sinceDamage > SecondsOfNumber)
            _damageNumber.SceneObject.SetActive(false);
        else
            ShowNumber();
    }

    private Rect AreaOf(RectTransform part, float width, float height)
    {
        var scale = Transform.LocalScale.X;
        var middle = (Transform.LocalPosition + part.LocalPosition * scale).AsVector2() + part.Rect.Center * scale;
        var size = new Vector2(width, height) * scale * part.LocalScale.X;
        return new Rect(middle - size / 2 - new Vector2(0, Lift), size);
    }

    /// <summary>Explains the first warning of a match until the text could be read. Later ones have no text, so that the view stays free.</summary>
    private void ExplainWarning(WarningImageType type)
    {
        if (_hasExplainedWarning)
            return;

        Tween.Kill(_warningText);
        _warningText.Key = type switch
        {
            WarningImageType.SHARK_DANGER => "seen_by_shark",
            WarningImageType.GIRAFFE_SPECIAL => "seen_by_giraffe",
            WarningImageType.EAGLE_SPECIAL => "seen_by_eagle",
            _ => "seen_while_hiding",
        };
        _warningText.SceneObject.SetActive(true);
        _warningText.Color = Color.White;
        Tween.Sequence()
            .AppendPause(SecondsOfWarning)
            .Append(_warningText.TweenFade(0, SecondsToFadeText))
            .OnComplete(() =>
            {
                _hasExplainedWarning = _warningText.SceneObject.ActiveSelf;
                _warningText.SceneObject.SetActive(false);
            })
            .For(_warningText);
    }

    /// <summary>Animates the number: it pops up, stays for a moment and fades.</summary>
    private void ShowNumber()
    {
        var pop = Math.Clamp(_sinceDamage / 0.12f, 0, 1);
        _damageNumber.Transform.LocalScale = new Vector3(0.5f + 0.9f * pop - 0.4f * Math.Clamp((_sinceDamage - 0.12f) / 0.1f, 0, 1));
        _damageNumber.Color = (_side.IsHolder ? OwnDamage : OthersDamage) with { A = Math.Clamp((SecondsOfNumber - _sinceDamage) / 0.2f, 0, 1) };
    }

    private void SwitchKillImage(bool isKill)
    {
        _isKill = isKill;
        Refresh();
    }

    /// <summary>Shows the bar for a cooldown, which only the player and those who watch him see.</summary>
    private void ShowCooldown(bool hasCooldown)
    {
        _hasCooldown = hasCooldown;
        _cooldownContainer.SceneObject.SetActive(hasCooldown && _side.IsHolder);
    }

    private void Refresh()
    {
        var isUp = !_isKill && !_isKnockedDown;
        _deathContainer.SceneObject.SetActive(_isKill);
        _barContainer.SceneObject.SetActive(isUp && _hasHealthToShow);
        _playerNameText.SceneObject.SetActive(isUp && !_side.IsMinion);
    }

    private void ShowNextImage()
    {
        if (!_waitingImages.TryDequeue(out var picture))
        {
            _skillImage.SceneObject.SetActive(false);
            return;
        }

        _skillImage.Sprite = picture;
        _skillImage.SceneObject.SetActive(true);
        _image = Tween.Value(0, 1, _waitingImages.Count > 0 ? 0.75f : 0.9f, ShowImage).Ease(Ease.Linear).For(this).OnComplete(ShowNextImage);
    }

    private void ShowImage(float share)
    {
        _skillImage.RectTransform.AnchoredPosition = _skillImage.RectTransform.AnchoredPosition with { Y = 74 + 30 * share };
        _skillImage.Transform.LocalScale = new Vector3(MathF.Min(share * 8, 1));
        _skillImage.Color = new Color(1, 1, 1, Math.Clamp((1 - share) * 4, 0, 1));
    }
}
