using Engine.Ui;

namespace Game.Screens.Blasts;

/// <summary>All looks of ducks. A look, such as "duck_blue_cap", is a colour of feathers and something to wear.</summary>
public sealed partial class DuckLooks : DataAsset
{
    private const string Prefix = "duck_", Separator = "_";

    public static IReadOnlyList<string> DuckColor { get; } = ["blue", "green", "pink", "salmon", "white", "yellow"];
    public static IReadOnlyList<string> DuckSkin { get; } = ["default", "cap", "cowboy", "floater", "glasses", "scarf"];

    [Field] private Dictionary<string, Color> _colors = [];
    [Field] private Dictionary<string, Sprite?> _skins = [];

    /// <summary>Chooses looks that differ from duck to duck, as long as there are enough of them.</summary>
    /// <param name="color">The index of the first duck's colour in <see cref="DuckColor"/>.</param>
    /// <param name="skin">The index of the first duck's skin.</param>
    public static string[] Draw(int count, int color, int skin)
    {
        var (used, looks) = (new HashSet<string>(), new string[count]);
        for (var i = 0; i < count; i++)
        {
            var isNew = false;
            for (var colors = 0; colors < DuckColor.Count && !isNew; colors++, color++)
            {
                for (var skins = 0; skins < DuckSkin.Count && !isNew; skins++, skin++)
                {
                    looks[i] = GetDuckImageName(DuckColor[color % DuckColor.Count], DuckSkin[skin % DuckSkin.Count]);
                    isNew = used.Add(looks[i]);
                }
            }
        }

        return looks;
    }

    public static string GetDuckImageName(string color, string skin) => Prefix + color + Separator + skin;

    /// <summary>Finds a look. An unknown one, stored by another version of the game, gives a white duck that wears nothing.</summary>
    public (Color Feathers, Sprite? Skin) Find(string look) =>
        look.Split(Separator) is [_, var color, var skin] ? (_colors.GetValueOrDefault(color, Color.White), _skins.GetValueOrDefault(skin)) : (Color.White, null);
}
