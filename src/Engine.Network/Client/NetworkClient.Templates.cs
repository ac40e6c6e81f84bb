using System.Numerics;

namespace Engine.Network;

public sealed partial class NetworkClient
{
    private readonly Dictionary<Guid, SpawnHandler> _templates = [];

    /// <summary>Registers a template of which the server can spawn copies; must happen before it does.</summary>
    public void RegisterTemplate(SceneObject template) =>
        _templates[TemplateIdOf(template)] = new SpawnHandler(template.Instantiate, null);

    /// <summary>Registers custom functions that create and remove the objects of a template.</summary>
    /// <param name="templateId">See <see cref="NetworkIdentity.TemplateId"/>.</param>
    /// <param name="create">Creates an object at a position, or takes it from a pool.</param>
    /// <param name="unspawn">Takes back an unspawned object; if null, the object is destroyed.</param>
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
