namespace Game.Match.Arena;

/// <summary>A reusable part of arenas, with one scene for each category of objects.</summary>
public sealed partial class SectionSpec : DataAsset
{
    [Field] private CategoriesSpec? _categoriesConfig;
    [Field] private OrderedDictionary<string, SectionSceneSpec> _sceneSlots = [];

    public CategoriesSpec? CategoriesConfig => _categoriesConfig;

    /// <summary>Scenes by the name of their category.</summary>
    public OrderedDictionary<string, SectionSceneSpec> SceneSlots => _sceneSlots;

    public int CategoriesCount => Categories.Count;

    private IReadOnlySet<string> Categories => _categoriesConfig.Exists() ? _categoriesConfig.Categories : new HashSet<string>();

    /// <summary>Adds missing slots for categories, and removes slots whose category is gone.</summary>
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
    /// <summary>Name of the scene; empty for none.</summary>
    [Field] public string ScenePath { get; set; } = "";

    [Field] public QualityLevel MinQualityRequired { get; set; }
}

/// <summary>Lists the categories of scenes that sections have.</summary>
public sealed partial class CategoriesSpec : DataAsset
{
    [Field] private string[] _categories = [];

    public IReadOnlySet<string> Categories => _categories.ToHashSet();
}
