using System.Numerics;
using Game.Match.Drops;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Interpolation;

namespace Game.Match.Health;

/// <summary>Draws a ring under a knocked-down player that shows how much life is left.</summary>
public sealed partial class RevivalRenderer : BaseRenderer
{
    /// <summary>Changes of the ring's share above this are shown at once, smaller ones gradually.</summary>
    private const float LongestGlide = 0.3f;

    [Field] private DroppableCircleCollectRenderer _ring = null!;
    [Field] private Color _backgroundAlly;
    [Field] private Color _backgroundEnemy;
    [Field] private Color _losingLifeAlly;
    [Field] private Color _losingLifeEnemy;
    [Field] private Color _healingLifeAlly;
    [Field] private Color _healingLifeEnemy;

    private FloatInterpolator _fill = new(0, LongestGlide);
    private bool _isAlly;

    /// <summary>Sets the colours for allies or enemies of the player on the ground.</summary>
    public void SetAlly(bool ally)
    {
        _isAlly = ally;
        _ring.SetBgColor(ally ? _backgroundAlly : _backgroundEnemy);
    }

    public void SetVisible(bool visible)
    {
        SceneObject.SetActive(visible);
        _ring.SetVisible(visible);
        // The ring always begins on the far side of the player, in any direction that the player fell.
        Transform.Rotation = Quaternion.Identity;
    }

    public void SetPercent(float percent, bool healing)
    {
        _fill.UpdateValue(percent);
        var color = (healing, _isAlly) switch
        {
            (true, true) => _healingLifeAlly,
            (true, false) => _healingLifeEnemy,
            (false, true) => _losingLifeAlly,
            (false, false) => _losingLifeEnemy,
        };
        _ring.SetPercentage(color, _fill.CurrentValue);
    }

    public void SetRadius(float radius) => _ring.SetRadius(radius);
}
