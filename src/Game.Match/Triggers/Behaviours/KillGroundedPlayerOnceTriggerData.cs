namespace Game.Match.Triggers;

/// <summary>A player has killed another one or knocked him down.</summary>
public readonly record struct KillGroundedPlayerOnceTriggerData(SceneObject PlayerKilledSceneObject, bool TriggerByOnGround);
