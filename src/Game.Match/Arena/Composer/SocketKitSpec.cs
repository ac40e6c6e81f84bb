/*
 * Maps sockets to replacement templates in two separate tables; lookups by id read only the
 * string-keyed one, so an entry in the component-keyed table alone does not affect them.
 */
namespace Game.Match.Arena;

/// <summary>Replaces the content of sockets in a variation of an arena.</summary>
public sealed partial class SocketKitSpec : DataAsset
{
    [Field] private Dictionary<SocketComponent, SceneObject> _socketToOverrideDictionary = [];
    [Field] private Dictionary<string, SceneObject> _socketGuidToOverrideTemplateDictionary = [];

    public IReadOnlyDictionary<SocketComponent, SceneObject> SocketToOverrideDictionary => _socketToOverrideDictionary;

    /// <summary>
    /// Throws KeyNotFoundException for an unknown id, so call Contains first, as
    /// SocketSwapperManager does.
    /// </summary>
    public SceneObject this[string sourceTemplateGuid] => _socketGuidToOverrideTemplateDictionary[sourceTemplateGuid];

    public bool Contains(string sourceTemplateGuid) => _socketGuidToOverrideTemplateDictionary.ContainsKey(sourceTemplateGuid);
}
