using Game.Match.Health;
using Game.Match.Status;
using Game.Match.WorldHud;

namespace Game.Match.Players;

/// <remarks>What is written above the player. There is none where no screen shows the match, and none above some animals.</remarks>
public sealed partial class PlayerRenderer
{
    private PlayerUIRenderer? _playerUI;
    private SceneObject? _ownCircle;
    private PlayerSide? _side;
    private bool _isUIVisible = true;

    /// <summary>What is written above the player is to be seen.</summary>
    public bool IsUIVisible => _isUIVisible;

    public void SetPlayerName(string name)
    {
        if (_playerUI.Exists())
            _playerUI.SetPlayerName(name);
    }

    /// <summary>Shows what the player is to the one who looks.</summary>
    public void SetPlayerColors(PlayerSide side)
    {
        if (_side == side)
            return;

        _side = side;
        SetLocalPlayer(side.IsHolder);
        if (Character.Exists())
            Character.SetPlayerColors(side);
    }

    /// <summary>Marks the animal that the player of this program plays.</summary>
    public void SetLocalPlayer(bool isLocal)
    {
        if (_walker.Exists())
            _walker.IsOwn = isLocal;

        if (isLocal && !_ownCircle.Exists() && Assets.Load<SceneObject>("OwnCircle") is { } circle)
            _ownCircle = circle.Instantiate(SceneObject);
        if (_ownCircle.Exists())
            _ownCircle.SetActive(isLocal);
        if (_playerUI.Exists())
            _playerUI.SetPlayerColors(isLocal);
    }

    public void SetupHealthBar(HealthController health) => SetupHealthBar(health.CurrentHealth, health.MaxHealth);

    public void SetupHealthBar(float health, float maxHealth)
    {
        if (!_playerUI.Exists())
            return;

        _playerUI.SetHealthVisible(true);
        _playerUI.SetHealth(health, maxHealth);
    }

    public void SetPlayerUIVisible(bool active)
    {
        _isUIVisible = active;
        if (_playerUI.Exists())
            _playerUI.SceneObject.SetActive(active);
    }

    public void DestroyAllUI()
    {
        if (_playerUI.Exists())
            _playerUI.SceneObject.Destroy();

        _playerUI = null;
    }

    private void CreateUI()
    {
        if (!Runtime.Current.Scenes.FindTagged(GameplayWorldHUD.ObjectTag).Exists())
            return;

        _playerUI = Assets.Load<SceneObject>("PlayerUI")!.Instantiate().GetComponent<PlayerUIRenderer>()!;
        _playerUI.SetHealthVisible(false);
    }

    private void HideAllUI() => SetPlayerUIVisible(false);

    private void ResetUI() => SetPlayerUIVisible(false);

    private void SetUIOpacity(float opacity)
    {
        if (_playerUI.Exists())
            _playerUI.SetOpacity(opacity);
    }

    private void ShowStacks(StackType stackType, int stacks)
    {
    }

    private void PlaceUI()
    {
        if (_playerUI.Exists())
            _playerUI.SetWorldToScreenPosition(Character!.PlayerUITransform.Position);
    }
}
