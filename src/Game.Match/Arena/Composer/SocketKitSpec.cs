namespace Game.Match.Arena;

/// <summary>Says what a variation of an arena puts in place of what sockets hold.</summary>
public sealed partial class SocketKitSpec : DataAsset
{
    [Field] private Dictionary<SocketComponent, SceneObject> _socketToOverrideDictionary = [];
    [Field] private Dictionary<string, SceneObject> _socketGuidToOverrideTemplateDictionary = [];

    public IReadOnlyDictionary<SocketComponent, SceneObject> SocketToOverrideDictionary => _socketToOverrideDictionary;

    public SceneObject this[string sourceTemplateGuid] => _socketGuidToOverrideTemplateDictionary[sourceTemplateGuid];

    public bool Contains(string sourceTemplateGuid) => _socketGuidToOverrideTemplateDictionary.ContainsKey(sourceTemplateGuid);
}
