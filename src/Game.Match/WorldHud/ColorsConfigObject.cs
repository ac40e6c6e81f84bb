/*
 * Holds two colour tables, by biome and by announcement entity type, and looks colours up in them;
 * a key without an entry gives null, so callers have to handle a missing colour.
 */
using Game.Match.Arena;
using Game.Match.Configuration;

namespace Game.Match.WorldHud;

/// <summary>The colours of arenas and announcements.</summary>
[Config("ColorsConfigData")]
public sealed partial class ColorsConfigObject : DataAsset
{
    [Field] public OrderedDictionary<BiomeType, Color> BiomeColors { get; set; } = [];
    [Field] public OrderedDictionary<AnnouncementEntityType, Color> AnnouncementTextColors { get; set; } = [];

    public Color? GetColorFromBiome(BiomeType biome) => BiomeColors.TryGetValue(biome, out var color) ? color : null;

    public Color? GetColorFromAnnouncementType(AnnouncementEntityType type) => AnnouncementTextColors.TryGetValue(type, out var color) ? color : null;
}
