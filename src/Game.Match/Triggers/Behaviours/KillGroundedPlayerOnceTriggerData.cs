namespace Game.Match.Triggers;

/// <summary>A player has killed or knocked down another one.</summary>
public readonly record struct KillGroundedPlayerOnceTriggerData(SceneObject PlayerKilledSceneObject, bool TriggerByOnGround);
