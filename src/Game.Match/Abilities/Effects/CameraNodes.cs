using Engine.Rendering;
using Game.Match.Cameras;

namespace Game.Match.Abilities;

/// <summary>Changes the picture of the player whose ability it is; all others keep theirs.</summary>
public abstract partial class CameraNode : SingleExecutionAbilityNode
{
    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var main = abilitySystem.IsClient && abilitySystem.NetId == abilitySystem.MainPlayerID ? Camera.Main : null;
        if (main.Exists() && main.GetComponent<GameplayCameraController>() is { } camera)
            Change(camera, abilityInstance);
    }

    protected abstract void Change(GameplayCameraController camera, IAbilityInstance abilityInstance);
}

/// <summary>Shows more or less of the ground around the player.</summary>
public sealed partial class ModifyCameraRangeNode : CameraNode
{
    /// <summary>How much more than usual, in percent; below 0 for less.</summary>
    [Field(Alias = "percentage")] public InputDataPort<float> RangePort { get; set; } = new();

    /// <summary>Show as much as usual again.</summary>
    [Field(Alias = "reset")] public InputDataPort<bool> ResetRangePort { get; set; } = new();

    protected override void Change(GameplayCameraController camera, IAbilityInstance abilityInstance)
    {
        if (abilityInstance.GetData(ResetRangePort))
            camera.ResetZoom(ignoreLock: false);
        else
            camera.SetZoomForRange(camera.DesiredRange * (1 + abilityInstance.GetData(RangePort) / 100), ignoreLock: true);
    }
}

/// <summary>Lets the picture follow something else.</summary>
public sealed partial class SetCameraTargetTransformNode : CameraNode
{
    [Field(Alias = "changeHeight")] public InputDataPort<bool> ChangeYPositionData { get; set; } = new();

    [Field(Alias = "target")] public InputDataPort<Transform> NewTransformData { get; set; } = new();

    /// <summary>What it followed before.</summary>
    [Field(Alias = "before")] public OutputDataPort<Transform> OldTransformData { get; set; } = OutputDataPort<Transform>.Unwired;

    protected override void Change(GameplayCameraController camera, IAbilityInstance abilityInstance)
    {
        var target = abilityInstance.GetData(NewTransformData);
        if (!target.Exists())
            return;

        abilityInstance.SetData(OldTransformData, camera.MainPlayerTransform);
        camera.SetMainPlayerTransform(target, abilityInstance.GetData(ChangeYPositionData));
    }
}
