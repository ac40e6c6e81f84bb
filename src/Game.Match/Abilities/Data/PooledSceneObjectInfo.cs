namespace Game.Match.Abilities;

/// <summary>A thing that an ability made.</summary>
/// <param name="Key">The template that it looks like.</param>
/// <param name="Instance">The thing itself.</param>
public sealed record PooledSceneObjectInfo(string Key, SceneObject Instance);
