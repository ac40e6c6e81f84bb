using Game.Match.Simulation;

namespace Game.Match.Drops;

/// <summary>Sign that the player cannot take the item below them.</summary>
public sealed partial class DroppableDenyRenderer : GameBehaviour
{
    private const float ShownScale = 3;

    [Field] private Transform _denyIcon = null!;

    public bool IsShown { get; private set; }

    public void Show() => Change(true);

    /// <summary>Hides the sign even while it still grows, because the caller does so only once.</summary>
    public void Hide() => Change(false);

    private void Change(bool isShown)
    {
        if (IsShown == isShown)
            return;

        IsShown = isShown;
        Tween.Kill(_denyIcon);
        SceneObject.SetActive(true);
        if (isShown)
            _denyIcon.TweenScale(ShownScale, 0.25f);
        else
            _denyIcon.TweenScale(0, 0.2f).OnComplete(() => SceneObject.SetActive(false));
    }

    protected override void AwakeCallback()
    {
        IsShown = false;
        SceneObject.SetActive(false);
        _denyIcon.LocalScale = default;
    }
}
