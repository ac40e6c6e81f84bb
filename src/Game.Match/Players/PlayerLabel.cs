using System.Numerics;
using Engine.Ui;
using Game.Match.Health;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.WorldHud;

namespace Game.Match.Players;

/// <summary>The label above a player, with name, health and icons. It is missing in headless matches and for some animals.</summary>
public sealed partial class PlayerLabel
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private readonly PlayerRenderer _player;
    private PlayerUIRenderer? _playerUI;
    private bool _isUIWanted = true;
    private bool _isUnderRoof;
    private bool _killInfoDisplaying;

    internal PlayerLabel(PlayerRenderer player) => _player = player;

    /// <summary>Shows the player's name, and the strength compared with the viewer's.</summary>
    public void SetupPlayerStats(string name, PlayerLevels levels, float maxHealth)
    {
        if (!_playerUI.Exists())
            return;

        _playerUI.SetPlayerName(name);
        _playerUI.SetPlayerLevel(levels.Level, levels.LocalLevel);
        _playerUI.SetPlayerPrestige(levels.PrestigeTitle);
        _playerUI.SetPlayerMaxedOut(levels.IsMaxedOut);
        _playerUI.RefreshBarSize(levels.Modified, maxHealth, levels.LocalModified);
    }

    public void SetupHealthBar(HealthController health, bool atOnce = false) =>
        SetupHealthBar(health.CurrentHealth, health.MaxHealth, health.InitialMaxHealth, health.CurrentShield, atOnce);

    public void SetupHealthBar(float health, float maxHealth, float initialMaxHealth, float shield, bool atOnce)
    {
        if (_playerUI.Exists())
            _playerUI.SetHealth(health, maxHealth, initialMaxHealth, shield, atOnce);
    }

    public void SetupHealthBarPreview(float changeAmount, bool enable)
    {
        if (_playerUI.Exists())
            _playerUI.SetHealthPreview(changeAmount, enable);
    }

    /// <summary>Shows the damage of a hit as a number that pops up.</summary>
    public void ShowDamage(int damage)
    {
        if (_playerUI.Exists())
            _playerUI.ShowDamage(damage);
    }

    public void SetPlayerUIVisible(bool active)
    {
        _isUIWanted = active;
        Refresh();
    }

    /// <summary>Hides the label while a roof covers the player, also if the player stands up meanwhile.</summary>
    public void SetUnderRoof(bool isUnderRoof)
    {
        _isUnderRoof = isUnderRoof;
        Refresh();
    }

    /// <summary>Shows the local player that they have killed this one.</summary>
    public void ShowKillInfo()
    {
        _killInfoDisplaying = true;
        if (_playerUI.Exists())
            _playerUI.EnableKillImage(points: 1);
    }

    /// <summary>Shows the points that the killer gets for the player's death.</summary>
    public void ShowFragPoints(int points)
    {
        _killInfoDisplaying = true;
        if (_playerUI.Exists())
            _playerUI.EnableKillImage(points);
    }

    public void HideKillInfo()
    {
        if (!_killInfoDisplaying)
            return;

        _killInfoDisplaying = false;
        if (_playerUI.Exists())
            _playerUI.DisableKillImage();

        Refresh();
    }

    public void ShowWarningImage(WarningImageType imageType)
    {
        if (_playerUI.Exists())
            _playerUI.CreateWarningImage(imageType);
    }

    public void HideWarningImage(WarningImageType imageType)
    {
        if (_playerUI.Exists())
            _playerUI.RemoveWarningImage(imageType);
    }

    /// <summary>Hides name and health while the player is knocked down.</summary>
    public void SetKnockedDown(bool isDown)
    {
        if (_playerUI.Exists())
            _playerUI.SetKnockedDown(isDown);
    }

    public void SetHealIndicatorVisible(bool visible)
    {
        if (_playerUI.Exists())
            _playerUI.SetHealMeVisible(visible);
    }

    /// <summary>Shows the icon of a skill that the player has just got, rising above them.</summary>
    public void AddSkillUI(Sprite? picture)
    {
        if (_playerUI.Exists())
            _playerUI.AddGenericImage(picture);
    }

    public void SetCooldownBarPercentage(float percentage)
    {
        if (_playerUI.Exists())
            _playerUI.UpdateCooldown(percentage);
    }

    public void StartPlayerSkillCooldown(float duration, float endValue, float elapsed)
    {
        if (_playerUI.Exists())
            _playerUI.SetCooldown(active: true, duration, endValue, elapsed);
    }

    public void UpdatePlayerSkillCooldown(float duration, float endValue)
    {
        if (_playerUI.Exists())
            _playerUI.UpdateCooldown(active: true, duration, endValue);
    }

    public void EndPlayerSkillCooldown()
    {
        if (_playerUI.Exists())
            _playerUI.SetCooldown(active: false, duration: -1, endValue: 0);
    }

    public void SetPlayerSkillCooldownColor(Color? color)
    {
        if (_playerUI.Exists())
            _playerUI.SetCooldownColor(color);
    }

    public Color GetPlayerSkillCooldownColor() => _playerUI.Exists() ? _playerUI.GetCooldownColor() : default;

    public void DestroyAllUI()
    {
        if (_playerUI.Exists())
            _playerUI.SceneObject.Destroy();

        _playerUI = null;
    }

    internal void Create()
    {
        if (Runtime.Current.Scenes.FindTagged(GameplayWorldHUD.ObjectTag).Exists())
            _playerUI = Assets.Load<SceneObject>("PlayerUI")!.Instantiate().GetComponent<PlayerUIRenderer>()!;
    }

    /// <summary>Shows or hides the label. It disappears with a distant or removed player, except for the sign of a kill.</summary>
    internal void Refresh()
    {
        if (_playerUI.Exists())
            _playerUI.SceneObject.SetActive(_killInfoDisplaying || (_isUIWanted && !_isUnderRoof && _player.SceneObject.ActiveInHierarchy));
    }

    internal void Reset()
    {
        HideKillInfo();
        SetKnockedDown(false);
        HideWarningImage(WarningImageType.ALL);
        SetHealIndicatorVisible(false);
        if (_playerUI.Exists())
            _playerUI.ResetCooldown();

        foreach (var kind in Enum.GetValues<StackType>())
            OnStackChanged(kind, stacks: 0);

        SetPlayerUIVisible(false);
    }

    internal void SetOpacity(float opacity)
    {
        if (_playerUI.Exists())
            _playerUI.SetOpacity(_killInfoDisplaying ? 1 : opacity);
    }

    internal void OnStackChanged(StackType stackType, int stacks)
    {
        if (_playerUI.Exists())
            _playerUI.OnStackChanged(stackType, stacks);
    }

    internal void Place(Vector3 position)
    {
        if (_playerUI.Exists())
            _playerUI.SetWorldToScreenPosition(position);
    }

    internal void SetPlayerColors(PlayerSide side)
    {
        if (_playerUI.Exists())
            _playerUI.SetPlayerColors(side);
    }
}
