using System.Numerics;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>While the player aims, shows where the next log will land or which log will be raised.</summary>
[Shows<CrateDropController>]
public sealed partial class CrateDropHintController : GameBehaviour, IAimWeapon
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    private const float ShortestDirection = 1e-5f;

    private CrateDropController _drop = null!;
    private LogBarrierHintController? _preview;

    private bool IsOwn => MainPlayer.Behaviour.Exists() && MainPlayer.Behaviour.SceneObject == SceneObject;

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        if (skillProfile.Category != SkillCategory.Special || !IsOwn)
            return;

        if (isCancelling)
        {
            DestroyPreview();
            return;
        }

        var aim = dir.Length() > ShortestDirection ? Vector2.Normalize(dir).ToVector3() : Vector3.Zero;
        var isRaised = _drop.ValidateLogPosition(aim, out var direction, out var position).Exists();
        var beaver = SceneObject.FindDrawnPlace();
        if (!_preview.Exists())
        {
            _preview = Core.SceneObjectFactory.Instantiate<LogBarrierHintController>();
            _preview.Transform.SetPose(beaver.Position + aim * _drop.Distance, Rotation.Yaw(Rotation.YawOf(aim)));
        }

        _preview.Show(isRaised ? LogBarrierState.Wall : LogBarrierState.Barrier);
        _preview.MoveTo(isRaised ? null : beaver, isRaised ? position : position - Transform.Position, Rotation.Yaw(Rotation.YawOf(direction)));
    }

    public void StopAimRotation() => DestroyPreview();

    public void StopAimRotationImmediately() => DestroyPreview();

    protected override void AwakeCallback() => _drop = GetComponent<CrateDropController>()!;

    protected override void OnDestroy()
    {
        DestroyPreview();
        base.OnDestroy();
    }

    private void DestroyPreview()
    {
        if (_preview.Exists())
            _preview.SceneObject.Destroy();

        _preview = null;
    }
}
