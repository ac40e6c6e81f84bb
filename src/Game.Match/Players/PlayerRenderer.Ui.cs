/*
 * Drives the PlayerUIRenderer above the animal, and the circles and colours that tell whose animal
 * it is. CreateUI makes the label only where a HUD object is found, so _playerUI may stay null and
 * is checked with Exists before use; the flags and the side are stored all the same. ShowUI
 * decides whether the label is active, from the wish in _isUIWanted, the kill info and the state
 * of the renderer's own object. PlaceUI moves the label along with the animal, and ResetUI readies
 * it for another player.
 */
using Engine.Ui;
using Game.Match.Health;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.WorldHud;

namespace Game.Match.Players;

/// <remarks>What is written above the player. There is none where no screen shows the match, and none above some animals.</remarks>
public sealed partial class PlayerRenderer
{
    private PlayerUIRenderer? _playerUI;
    private SceneObject? _ownCircle;
    private SceneObject? _allyCircle;
    /// <summary>
    /// Null until a side has been shown, so that the first SetPlayerColors goes through whatever
    /// the side is.
    /// </summary>
    private PlayerSide? _side;
    private bool _isUIWanted = true;
    private bool _killInfoDisplaying;

    /// <summary>Tells who the player is, and how strong he is for the one who looks.</summary>
    public void SetupPlayerStats(string name, PlayerLevels levels, float maxHealth)
    {
        if (!_playerUI.Exists())
            return;

        _playerUI.SetPlayerName(name);
        _playerUI.SetPlayerLevel(levels.Level, levels.LocalLevel);
        _playerUI.SetPlayerPrestige(levels.PrestigeTitle);
        _playerUI.RefreshBarSize(levels.Modified, maxHealth, levels.LocalModified);
    }

    /// <summary>Shows what the player is to the one who looks.</summary>
    /// <returns>Whether that has changed.</returns>
    public bool SetPlayerColors(PlayerSide side)
    {
        if (_side == side)
            return false;

        _side = side;
        SetLocalPlayer(side.IsHolder);
        if (_playerUI.Exists())
            _playerUI.SetPlayerColors(side);
        if (Character.Exists())
            Character.SetPlayerColors(side);

        return true;
    }

    /// <summary>Marks the animal that the player of this program plays.</summary>
    public void SetLocalPlayer(bool isLocal)
    {
        if (_walker.Exists())
            _walker.IsOwn = isLocal;

        SwitchCircle(ref _ownCircle, "OwnCircle", isLocal);
    }

    public void ActivateTeamAllyCircleColor(bool activate) => SwitchCircle(ref _allyCircle, "AllyCircle", activate);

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

    /// <summary>Lets the number of a blow pop up.</summary>
    public void ShowDamage(int damage)
    {
        // Opacity is the faded value without the force-hide flags. A player faded to 0 therefore
        // shows no numbers, while ForceHideHudRenderer alone does not stop this call.
        if (_playerUI.Exists() && Opacity > 0)
            _playerUI.ShowDamage(damage);
    }

    public void SetPlayerUIVisible(bool active)
    {
        // The wish is stored apart from the result, as ShowUI may refuse it while the object is
        // inactive and grant it at a later call.
        _isUIWanted = active;
        ShowUI();
    }

    /// <summary>Tells the player of this program that he has done it.</summary>
    public void ShowKillInfo()
    {
        // Keeps the label up: ShowDeathAnim asks for it to go, but ShowUI and SetUIOpacity put
        // this flag first.
        _killInfoDisplaying = true;
        if (_playerUI.Exists())
            _playerUI.EnableKillImage(points: 1);
    }

    /// <summary>Shows what the player's death is worth for whoever did it.</summary>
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

        // Cleared before ShowUI, which reads it. After a death, when _isUIWanted is false, the
        // label now goes away.
        _killInfoDisplaying = false;
        if (_playerUI.Exists())
            _playerUI.DisableKillImage();

        ShowUI();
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

    public void SetHealIndicatorVisible(bool visible)
    {
        if (_playerUI.Exists())
            _playerUI.SetHealMeVisible(visible);
    }

    /// <summary>Lets the picture of what the player has got rise above him.</summary>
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

    public void StartPlayerSkillCooldown(float duration, float endValue)
    {
        if (_playerUI.Exists())
            _playerUI.SetCooldown(active: true, duration, endValue);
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

    public void SetPlayerSkillCooldownColor(Color color)
    {
        if (_playerUI.Exists())
            _playerUI.SetCooldownColor(color);
    }

    /// <summary>
    /// Without a label there is no colour to read, so the default value comes back.
    /// </summary>
    public Color GetPlayerSkillCooldownColor() => _playerUI.Exists() ? _playerUI.GetCooldownColor() : default;

    public void DestroyAllUI()
    {
        if (_playerUI.Exists())
            _playerUI.SceneObject.Destroy();

        _playerUI = null;
    }

    private void CreateUI()
    {
        // The label is made without a parent, unlike the circles, so it does not hide, move or go
        // with the player's object by itself; ShowUI, PlaceUI and DestroyAllUI see to that.
        if (Runtime.Current.Scenes.FindTagged(GameplayWorldHUD.ObjectTag).Exists())
            _playerUI = Assets.Load<SceneObject>("PlayerUI")!.Instantiate().GetComponent<PlayerUIRenderer>()!;
    }

    /// <summary>A player who is far away or gone leaves no name in the air; word of his death stays.</summary>
    private void ShowUI()
    {
        // Kill info wins over the rest: with it the label shows even if the player's object is
        // inactive. Without it, a wanted label on an inactive object stays hidden.
        if (_playerUI.Exists())
            _playerUI.SceneObject.SetActive(_killInfoDisplaying || (_isUIWanted && SceneObject.ActiveInHierarchy));
    }

    private void ResetUI()
    {
        // Has to precede SetPlayerUIVisible(false) below, since kill info still on display would
        // keep the label active.
        HideKillInfo();
        HideWarningImage(WarningImageType.ALL);
        SetHealIndicatorVisible(false);
        EndPlayerSkillCooldown();
        foreach (var kind in Enum.GetValues<StackType>())
            ShowStacks(kind, stacks: 0);

        SetPlayerUIVisible(false);
        // Makes the next SetPlayerColors paint again, even if the next player has the same side.
        _side = null;
    }

    private void SetUIOpacity(float opacity)
    {
        // Kill info stays fully visible through fades: the 0 that comes from ForceHideHudRenderer,
        // too, becomes 1 here while it shows.
        if (_playerUI.Exists())
            _playerUI.SetOpacity(_killInfoDisplaying ? 1 : opacity);
    }

    private void ShowStacks(StackType stackType, int stacks)
    {
        if (_playerUI.Exists())
            _playerUI.OnStackChanged(stackType, stacks);
    }

    private void PlaceUI()
    {
        // Character must exist whenever there is a label, since it is read without a check.
        if (_playerUI.Exists())
            _playerUI.SetWorldToScreenPosition(Character!.PlayerUITransform.Position);
    }

    private void SwitchCircle(ref SceneObject? circle, string template, bool isShown)
    {
        // The circle is made when first shown and kept in the caller's field through ref; hiding
        // one that was never shown creates nothing. If the template cannot be loaded, no circle
        // appears and the next show tries again.
        if (isShown && !circle.Exists() && Assets.Load<SceneObject>(template) is { } found)
            circle = found.Instantiate(SceneObject);
        if (circle.Exists() && circle.ActiveSelf != isShown)
            circle.SetActive(isShown);
    }
}
