using Engine;
using Engine.Animation;
using Engine.Sculpting;
using Game.Foundation;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Health;

namespace Game.Presentation.Characters;

/// <summary>Shows a player's animal. It glides where the match moves in ticks.</summary>
public sealed class PlayerRendererController : GameBehaviour, IGameUpdateObserver
{
    private const float LongestGlide = 2;

    private static readonly int Vertical = Animator.HashOf("Vertical");

    private MovementController _movement = null!;
    private FloatInterpolator _movementAxisInterpolator;
    private Vector3Interpolator _positionInterpolator;
    private AngleInterpolator _rotationInterpolator;
    private Animator? _animator;

    public void UpdateLoop()
    {
        if (!_animator.Exists())
            return;

        _positionInterpolator.UpdateValue(Transform.Position);
        _rotationInterpolator.UpdateValue(Rotation.YawOf(Transform.Forward));
        _movementAxisInterpolator.UpdateValue(_movement.IsMoving ? 1 : 0);
        _animator.Transform.Position = _positionInterpolator.CurrentValue;
        _animator.Transform.Rotation = Rotation.Yaw(_rotationInterpolator.CurrentValue);
        _animator.SetFloat(Vertical, _movementAxisInterpolator.CurrentValue);
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        GetComponent<PlayerController>()!.AddStartHandler(_ => ShowModel());
    }

    private void ShowModel()
    {
        var key = GetComponent<PlayerController>()!.Profile?.CharacterKey;
        var name = CharacterExtension.CharIdToCharacterEnum(key).ToString();
        if (AssetDatabase.Current.Load<Model>(name) is not { } model)
        {
            Log.Error($"There is no model of the character \"{key}\".");
            return;
        }

        _animator = model.Create(SceneObject).AddComponent<Animator>();
        _animator.Controller = AssetDatabase.Current.Load<AnimatorController>("Animal");
        _positionInterpolator = new Vector3Interpolator(Transform.Position, LongestGlide);
        _rotationInterpolator = new AngleInterpolator(Rotation.YawOf(Transform.Forward));
    }
}
