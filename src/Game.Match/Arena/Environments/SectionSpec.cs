namespace Game.Match.Arena;

/// <summary>A part of arenas: one scene for each category of things in it.</summary>
public sealed partial class SectionSpec : DataAsset
{
    [Field] private CategoriesSpec? _categoriesConfig;
    [Field] private OrderedDictionary<string, SectionSceneSpec> _sceneSlots = [];

    public CategoriesSpec? CategoriesConfig => _categoriesConfig;

    /// <summary>The scenes by the names of their categories.</summary>
    public OrderedDictionary<string, SectionSceneSpec> SceneSlots => _sceneSlots;

    public int CategoriesCount => Categories.Count;

    private IReadOnlySet<string> Categories => _categoriesConfig.Exists() ? _categoriesConfig.Categories : new HashSet<string>();

    /// <summary>Gives every category a slot, and takes slots away that have none.</summary>
    public void UpdateCategories()
    {
        foreach (var name in _sceneSlots.Keys.Where(name => !Categories.Contains(name)).ToArray())
            _sceneSlots.Remove(name);

        foreach (var name in Categories)
            _sceneSlots.TryAdd(name, new SectionSceneSpec());
    }
}

/// <summary>One scene of a section.</summary>
public sealed partial class SectionSceneSpec : IContentRecord
{
    /// <summary>The scene's name; empty while there is none.</summary>
    [Field] public string ScenePath { get; set; } = "";

    [Field] public QualityLevel MinQualityRequired { get; set; }
}

/// <summary>Names the kinds of scene that sections offer.</summary>
public sealed partial class CategoriesSpec : DataAsset
{
    [Field] private string[] _categories = [];

    public IReadOnlySet<string> Categories => _categories.ToHashSet();
}
