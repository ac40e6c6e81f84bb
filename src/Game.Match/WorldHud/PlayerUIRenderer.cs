using System.Numerics;
using Engine.Ui;

namespace Game.Match.WorldHud;

/// <summary>The name and the health bar that follow a player's animal over the screen.</summary>
public sealed partial class PlayerUIRenderer : BaseUIRendererBehaviour
{
    private const float TrailDelay = 0.45f;
    private const float TrailDuration = 0.15f;

    [Field] private Text _playerNameText = null!;
    [Field] private RectTransform _healthBar = null!;
    [Field] private Panel _healthBarImg = null!;
    [Field] private RectTransform _healthAux = null!;
    [Field] private PanelLook _ownLook = null!;
    [Field] private PanelLook _enemyLook = null!;

    private float _healthContainerWidth;
    private float _currentHealth = 1;

    public void SetPlayerName(string name) => _playerNameText.Value = name;

    /// <summary>Hides the bar of whoever cannot be hurt.</summary>
    public void SetHealthVisible(bool visible) => _healthBar.SceneObject.SetActive(visible);

    public void SetPlayerColors(bool holder) => _healthBarImg.Look = holder ? _ownLook : _enemyLook;

    /// <summary>Shows a health; what is lost stays as a bright trail for a moment.</summary>
    public void SetHealth(float health, float maxHealth)
    {
        var share = maxHealth > 0 ? Math.Clamp(health / maxHealth, 0, 1) : 0;
        var fill = _healthBarImg.RectTransform;
        Tween.Kill(fill);
        Tween.Kill(_healthAux);
        if (share < _currentHealth)
        {
            _healthAux.SceneObject.SetActive(true);
            _healthAux.SizeDelta = SizeFor(MathF.Max(_currentHealth, _healthAux.SizeDelta.X / _healthContainerWidth));
            _healthAux.TweenSize(SizeFor(share), TrailDuration).Delay(TrailDelay);
            fill.SizeDelta = SizeFor(share);
        }
        else
            fill.TweenSize(SizeFor(share), TrailDuration);

        _currentHealth = share;
    }

    protected override void Awake()
    {
        base.Awake();
        _healthContainerWidth = _healthBarImg.RectTransform.SizeDelta.X;
    }

    private Vector2 SizeFor(float share) => new(_healthContainerWidth * share, 0);
}
