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

/// <summary>What stands above a player's animal: who he is, how strong and how well, and what threatens him.</summary>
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

    /// <summary>What goes on hurting for longer is no single hit.</summary>
    private const float SecondsOfSum = 1;

    /// <summary>Several creatures stand around one player, and he is what matters.</summary>
    private const float MinionScale = 0.6f;

    /// <summary>Whoever fights in a bush has to read how he is, however faint his animal looks.</summary>
    private const float LeastOpacityOfOwn = 0.85f;

    /// <summary>Between the end of a health and the middle of the number beside it.</summary>
    private const float WayToNumber = 56;

    /// <summary>What the picture of the level takes beside the health.</summary>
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
    /// <summary>Wings and a diamond for whoever has made all of his animal.</summary>
    [Field] private RectTransform _charMaxOut = null!;

    [Field] private Color _charMaxOutBorderColor;
    [Field] private RectTransform _warningContainer = null!;
    [Field] private Image _warningImageTemplate = null!;

    /// <summary>Tells the player at first what the picture beside it means.</summary>
    [Field] private Text _warningText = null!;

    [Field] private RectTransform _deathContainer = null!;
    [Field] private Text _deathText = null!;
    [Field] private Image _healMe = null!;
    [Field] private Text _damageNumber = null!;
    [Field] private Image _skillImage = null!;
    [Field] private HealthBarColorPalette _colorsPallete = null!;
    [Field] private Sprite? _guardBadge;

    /// <summary>The one guard who is stronger than any animal looks different from afar.</summary>
    [Field] private Sprite? _legendaryBadge;

    [Field] private Color _legendaryNameColor;
    [Field] private Dictionary<WarningImageType, Sprite> _warningDictio = [];
    [Field] private Dictionary<StackType, StatusStackView> _stackDictionary = [];

    private readonly Dictionary<WarningImageType, Image> _enabledImages = [];
    private readonly Queue<Sprite> _waitingImages = new();
    private PlayerSide _side;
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

    /// <summary>It belongs to the player of this program.</summary>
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

    /// <summary>Frames the level of whoever has earned a title with his animal.</summary>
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
    }

    /// <summary>Hides the name and the health of whoever lies on the ground.</summary>
    public void SetKnockedDown(bool isKnockedDown)
    {
        _isKnockedDown = isKnockedDown;
        Refresh();
    }

    /// <summary>Makes the bar as long as it takes the one who looks to bring the player down.</summary>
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

    /// <summary>Lets a number pop up on the side where the player's health does not stand; blows in quick succession add up to one.</summary>
    public void ShowDamage(int damage)
    {
        if (damage <= 0)
            return;

        var now = Runtime.Current.Time.Now;
        var goesOn = _sinceDamage < SecondsOfNumber && now - _sumBegan < SecondsOfSum;
        (_damage, _sumBegan) = goesOn ? (_damage + damage, _sumBegan) : (damage, now);
        if (_sinceDamage >= SecondsOfNumber)
        {
            var way = _healthBar.Length / 2 + WayToNumber;
            var x = _healthBar.RectTransform.AnchoredPosition.X + (Plate.IsLeftOfOwn ? -way - BadgeWidth : way);
            _damageNumber.RectTransform.AnchoredPosition = _damageNumber.RectTransform.AnchoredPosition with { X = x };
        }

        _sinceDamage = 0;
        _damageNumber.Value = _damage.ToString(CultureInfo.InvariantCulture);
        _damageNumber.SceneObject.SetActive(true);
        ShowNumber();
    }

    /// <summary>Fills or empties the bar of a skill; others than the player himself do not see it.</summary>
    public void SetCooldown(bool active, float duration, float endValue, float elapsed = 0)
    {
        _cooldownTweener.Kill();
        var isShown = _side.IsHolder && active && duration > elapsed;
        _cooldownContainer.SceneObject.SetActive(isShown);
        if (!isShown)
            return;

        var passed = elapsed / duration;
        var start = endValue == 0 ? 1 - passed : passed;
        _cooldownTweener = Tween.Value(start, endValue, duration - elapsed, share => _cooldownBarImg.FillAmount = share)
            .Ease(Ease.Linear)
            .For(this)
            .OnComplete(() => _cooldownContainer.SceneObject.SetActive(false));
    }

    /// <summary>Goes on with another duration.</summary>
    public void UpdateCooldown(bool active, float duration, float endValue) => SetCooldown(active, duration, endValue, _cooldownTweener.Elapsed);

    public void UpdateCooldown(float percentageLeft)
    {
        _cooldownContainer.SceneObject.SetActive(_side.IsHolder);
        _cooldownBarImg.FillAmount = 1 - percentageLeft;
    }

    public void SetCooldownColor(Color color)
    {
        _cooldownBarImg.Color = color;
        _cooldownBarImg.FillAmount = 0;
    }

    public Color GetCooldownColor() => _cooldownBarImg.Color;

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
        // Whoever only watches the player is not seen himself.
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

    /// <summary>Tells the player of this program that this one is his kill.</summary>
    public void EnableKillImage(int points)
    {
        _deathText.Value = $"+{points}";
        SceneObject.SetActive(true);
        SwitchKillImage(true);
        _deathContainer.PunchScale(new Vector3(0.5f), 0.4f, vibrations: 3);
    }

    public void DisableKillImage() => SwitchKillImage(false);

    /// <summary>Asks the team for help.</summary>
    public void SetHealMeVisible(bool visible) => _healMe.SceneObject.SetActive(visible);

    public void OnStackChanged(StackType type, int stacks)
    {
        if (_stackDictionary.TryGetValue(type, out var view))
            view.SetStacks(stacks);
    }

    /// <summary>Lets a picture rise above the player, one after the other.</summary>
    public void AddGenericImage(Sprite? picture)
    {
        if (!picture.Exists())
            return;

        _waitingImages.Enqueue(picture);
        if (!_image.IsAlive)
            ShowNextImage();
    }

    /// <summary>Tells the layout what is read here and where it belongs. False while that is nothing.</summary>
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

    /// <summary>The first sign of a match says what it means, until that could be read; later ones leave the view to those who come.</summary>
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

    /// <summary>Pops up, hangs for a moment, and fades.</summary>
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
        _skillImage.RectTransform.AnchoredPosition = _skillImage.RectTransform.AnchoredPosition with { Y = 10 + 50 * share };
        _skillImage.Transform.LocalScale = new Vector3(MathF.Min(share * 8, 1));
        _skillImage.Color = new Color(1, 1, 1, Math.Clamp((1 - share) * 4, 0, 1));
    }
}
