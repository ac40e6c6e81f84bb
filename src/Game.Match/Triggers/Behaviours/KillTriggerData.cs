namespace Game.Match.Triggers;

/// <summary>A player has killed another one.</summary>
/// <param name="PlayerKilledSceneObject">The victim.</param>
/// <param name="OtherOnRedzone">Whether the victim stood in the red zone.</param>
public readonly record struct KillTriggerData(SceneObject PlayerKilledSceneObject, bool OtherOnRedzone);
