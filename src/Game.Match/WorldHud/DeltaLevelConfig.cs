using Engine.Ui;
using Game.Match.Skills;

namespace Game.Match.WorldHud;

/// <summary>The badges that compare another player's level with the local player's.</summary>
/// <remarks>Badges are listed by the names of their assets, in the order of the difference of levels, the lowest first.</remarks>
public sealed partial class DeltaLevelConfig : DataAsset
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    [Field] private OrderedDictionary<int, string> _enemyIcons = [];
    [Field] private OrderedDictionary<int, string> _allyIcons = [];
    [Field] private string _defaultEnemyIconAddress = "";
    [Field] private string _defaultAllyIconAddress = "";
    [Field] private string _localPlayerIconAddress = "";

    /// <param name="delta">The other player's level minus the local player's.</param>
    public Sprite? GetIconByLevelDeltaForEnemy(int delta) => Load(Find(_enemyIcons, delta, _defaultEnemyIconAddress));

    /// <inheritdoc cref="GetIconByLevelDeltaForEnemy"/>
    public Sprite? GetIconByLevelDeltaForAlly(int delta) => Load(Find(_allyIcons, delta, _defaultAllyIconAddress));

    public Sprite? GetLocalPlayerIcon() => Load(_localPlayerIconAddress);

    /// <summary>Finds the badge for a difference. Beyond the ends it is the outermost badge, and in gaps the default.</summary>
    private static string Find(OrderedDictionary<int, string> icons, int delta, string fallback) =>
        icons.Count == 0 ? fallback
        : icons.TryGetValue(delta, out var icon) ? icon
        : delta < icons.GetAt(0).Key ? icons.GetAt(0).Value
        : delta > icons.GetAt(icons.Count - 1).Key ? icons.GetAt(icons.Count - 1).Value
        : fallback;

    private static Sprite? Load(string name) => Assets.Load<Sprite>(name);
}
