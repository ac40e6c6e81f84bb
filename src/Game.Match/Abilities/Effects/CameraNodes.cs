/*
 * Changes the zoom or the follow target of the local player's camera and can undo it later. On
 * entry, the base class finds the camera, lets the subclass change it, then tells the ability
 * instance whether the change is still held. GiveBack finds the camera again and has the subclass
 * restore it. Where there is no matching camera, both paths do nothing.
 */
using Engine.Rendering;
using Game.Match.Cameras;

namespace Game.Match.Abilities;

/// <summary>Changes the camera of the ability's player. Other players keep theirs.</summary>
public abstract partial class CameraNode : SingleExecutionAbilityNode, IHoldingStep
{
    /// <summary>
    /// The key is the concrete class, so zoom and follow target are held separately, while two
    /// steps of one class share a key.
    /// </summary>
    HeldThing IHoldingStep.Held => new(GetType());

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var camera = Find(abilitySystem);
        if (!camera.Exists())
            return;

        Change(camera, abilityInstance);
        // Must follow Change, because SetCameraTargetTransformNode decides IsTaken from a field
        // that Change fills.
        abilityInstance.Hold(this, IsTaken(abilityInstance));
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (Find(abilitySystem) is var camera && camera.Exists())
            Reset(camera);
    }

    protected abstract void Change(GameplayCameraController camera, IAbilityInstance abilityInstance);

    /// <summary>True if the camera differs from its normal state after this step.</summary>
    protected abstract bool IsTaken(IAbilityInstance abilityInstance);

    protected abstract void Reset(GameplayCameraController camera);

    private static GameplayCameraController? Find(AbilitySystem abilitySystem)
    {
        // The client check comes first, so a dedicated server doesn't touch Camera.Main; the id
        // check leaves out abilities of other players.
        var main = abilitySystem.IsClient && abilitySystem.NetId == abilitySystem.MainPlayerID ? Camera.Main : null;
        return main.Exists() ? main.GetComponent<GameplayCameraController>() : null;
    }
}

/// <summary>Shows more or less of the ground around the player.</summary>
public sealed partial class ModifyCameraRangeNode : CameraNode
{
    /// <summary>Change of the camera's range in percent; below 0 shows less.</summary>
    [Field(Alias = "percentage")] public InputDataPort<float> RangePort { get; set; } = new();

    /// <summary>Reset the range to normal.</summary>
    [Field(Alias = "reset")] public InputDataPort<bool> ResetRangePort { get; set; } = new();

    protected override void Change(GameplayCameraController camera, IAbilityInstance abilityInstance)
    {
        // A reset takes precedence and leaves the percentage unread. Otherwise, with a
        // DesiredRange of 10, a percentage of 20 gives 10 * 1.2 = 12, and -50 gives 5.
        if (abilityInstance.GetData(ResetRangePort))
            camera.ResetZoom(ignoreLock: false);
        else
            camera.SetZoomForRange(camera.DesiredRange * (1 + abilityInstance.GetData(RangePort) / 100), ignoreLock: true);
    }

    protected override bool IsTaken(IAbilityInstance abilityInstance) => !abilityInstance.GetData(ResetRangePort);

    protected override void Reset(GameplayCameraController camera) => camera.ResetZoom(ignoreLock: false);
}

/// <summary>Lets the camera follow another object.</summary>
public sealed partial class SetCameraTargetTransformNode : CameraNode
{
    /// <summary>
    /// Target to restore in Reset; stays null until a change finds an existing new target.
    /// </summary>
    private Transform? _targetBefore;

    [Field(Alias = "changeHeight")] public InputDataPort<bool> ChangeYPositionData { get; set; } = new();

    [Field(Alias = "target")] public InputDataPort<Transform> NewTransformData { get; set; } = new();

    /// <summary>The object that the camera followed before.</summary>
    [Field(Alias = "before")] public OutputDataPort<Transform> OldTransformData { get; set; } = OutputDataPort<Transform>.Unwired;

    protected override void Change(GameplayCameraController camera, IAbilityInstance abilityInstance)
    {
        var target = abilityInstance.GetData(NewTransformData);
        if (!target.Exists())
            return;

        // Remembers the first target only. If this node switches from A to B and then to C, the
        // field still holds A, while the output port receives B.
        if (!_targetBefore.Exists())
            _targetBefore = camera.MainPlayerTransform;

        // Has to run before SetMainPlayerTransform, or the port would receive the new target.
        abilityInstance.SetData(OldTransformData, camera.MainPlayerTransform);
        camera.SetMainPlayerTransform(target, abilityInstance.GetData(ChangeYPositionData));
    }

    /// <summary>
    /// False if no target has been replaced yet, for example because the wired one doesn't exist;
    /// there is then nothing to restore.
    /// </summary>
    protected override bool IsTaken(IAbilityInstance abilityInstance) => _targetBefore.Exists();

    protected override void Reset(GameplayCameraController camera)
    {
        // If the remembered object is gone by now, the camera keeps its present target.
        if (_targetBefore.Exists())
            camera.SetMainPlayerTransform(_targetBefore, canChanceYPosition: false);
    }
}
