using System.Numerics;

namespace Engine.Network;

public sealed partial class NetworkClient
{
    private readonly Dictionary<Guid, SpawnHandler> _templates = [];

    /// <summary>Lets the server spawn copies of a template; possible at any time before it does.</summary>
    public void RegisterTemplate(SceneObject template) =>
        _templates[TemplateIdOf(template)] = new SpawnHandler(template.Instantiate, null);

    /// <summary>Lets the server spawn objects of a template that are made, and taken away, in their own way.</summary>
    /// <param name="templateId">See <see cref="NetworkIdentity.TemplateId"/>.</param>
    /// <param name="create">Makes or fetches the object for a position.</param>
    /// <param name="unspawn">Takes an unspawned object back; without it the object is destroyed.</param>
    public void RegisterSpawnHandler(Guid templateId, Func<Vector3, SceneObject> create, Action<SceneObject>? unspawn = null) =>
        _templates[templateId] = new SpawnHandler((position, _, _) => create(position), unspawn);

    private static Guid TemplateIdOf(SceneObject template) =>
        template.GetComponent<NetworkIdentity>() is { } identity
            ? identity.TemplateId
            : throw new InvalidOperationException($"{template.Name} has no {nameof(NetworkIdentity)}.");

    private SceneObject? Create(Guid templateId, Vector3 position, Quaternion rotation) =>
        _templates.TryGetValue(templateId, out var handler) ? handler.Create(position, rotation, null) : null;

    private void Remove(NetworkIdentity identity)
    {
        if (_templates.TryGetValue(identity.TemplateId, out var handler) && handler.Unspawn is { } unspawn)
            unspawn(identity.SceneObject);
        else
            identity.SceneObject.Destroy();
    }

    private readonly record struct SpawnHandler(Func<Vector3, Quaternion, SceneObject?, SceneObject> Create, Action<SceneObject>? Unspawn);
}
