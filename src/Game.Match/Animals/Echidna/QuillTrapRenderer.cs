using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows a trap of quills: they grow, lower until only the tips are visible, and shoot up when an enemy steps on them.</summary>
public sealed partial class QuillTrapRenderer : BaseRenderer
{
    private const float Buried = -0.75f;
    private const float Ducked = -0.36f;
    private const float Raised = 0.12f;
    private const float SecondsToGrow = 0.22f;
    private const float SecondsToDuck = 0.4f;
    private const float SecondsToWither = 0.5f;

    [Field] private SceneObject _quills = null!;
    [Field] private GroundHint _border = null!;
    [Field] private PooledParticleSystem _dust = null!;
    [Field] private PooledParticleSystem _burst = null!;

    /// <summary>Width and depth of the model in world units.</summary>
    [Field] private Vector2 _modelSize = new(3, 2);

    private bool _isVisible = true;

    /// <summary>Shows the trap. A new one grows out of the ground.</summary>
    public void Deploy(Vector2 size, bool isNew)
    {
        _quills.Transform.LocalScale = new Vector3(size.X / _modelSize.X, 1, size.Y / _modelSize.Y);
        Move(isNew ? Buried : Ducked, 0);
        if (!isNew)
            return;

        Move(0, SecondsToGrow).Ease(Ease.OutBack);
        _dust.Play();
    }

    /// <summary>Marks the border of the trap in the colour of its owner's side.</summary>
    public void ShowBorder(Vector2 size, bool isLocal, bool isAlly)
    {
        if (!_isVisible)
            return;

        var ahead = Transform.Forward;
        _border.ShowArrow(Transform.Position - ahead * size.Y / 2, Rotation.YawOf(ahead), size.Y, size.X);
        _border.PaintSide(isLocal, isAlly);
    }

    /// <summary>Called when the trap becomes active. Its team still sees the tips, enemies see nothing.</summary>
    public void Hide(bool isAlly)
    {
        SetVisible(isAlly);
        Move(Ducked, SecondsToDuck).Ease(Ease.InOutSine);
    }

    public void Activate()
    {
        SetVisible(true);
        Move(Raised, SecondsToGrow / 2).Ease(Ease.OutBack);
        _burst.Play();
    }

    public void Wither()
    {
        SetVisible(true);
        _border.Hide();
        _isVisible = false;
        Move(Buried, SecondsToWither).Ease(Ease.InBack);
        _dust.Play();
    }

    private void SetVisible(bool isVisible)
    {
        _isVisible = isVisible;
        _quills.SetActive(isVisible);
        if (!isVisible)
            _border.Hide();
    }

    private Tween Move(float height, float seconds)
    {
        Tween.Kill(_quills.Transform);
        if (seconds > 0)
            return _quills.Transform.TweenLocalMove(new Vector3(0, height, 0), seconds);

        _quills.Transform.LocalPosition = new Vector3(0, height, 0);
        return default;
    }
}
