using Game.Match.Simulation;

namespace Game.Match.Drops;

/// <summary>Tells the player that he cannot take what he stands on.</summary>
public sealed partial class DroppableDenyRenderer : GameBehaviour
{
    private const float ShownScale = 3;

    [Field] private Transform _denyIcon = null!;

    public void Show()
    {
        if (SceneObject.ActiveSelf)
            return;

        SceneObject.SetActive(true);
        _denyIcon.TweenScale(ShownScale, 0.25f);
    }

    public void Hide()
    {
        if (SceneObject.ActiveSelf && _denyIcon.LocalScale.X >= 1)
            _denyIcon.TweenScale(0, 0.2f).OnComplete(() => SceneObject.SetActive(false));
    }

    protected override void AwakeCallback()
    {
        SceneObject.SetActive(false);
        _denyIcon.LocalScale = default;
    }
}
