namespace Game.Match.Abilities;

/// <summary>An object that an ability has created.</summary>
/// <param name="Key">Name of the template that gives the object its look.</param>
/// <param name="Instance">The object.</param>
public sealed record PooledSceneObjectInfo(string Key, SceneObject Instance);
