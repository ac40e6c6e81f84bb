using System.Text.RegularExpressions;
using Game.Screens.Navigation;

namespace Game.Screens.Tests.Navigation;

public sealed partial class RoomsTests
{
    /// <summary>The folders that all screens use. A feature that they depended on would be in every screen's way.</summary>
    private static readonly string[] Base = ["Navigation", "Widgets"];

    [Fact]
    public void What_all_screens_stand_on_knows_no_feature()
    {
        var folder = ContentFolder.Find("src/Game.Screens");
        var known = from file in Base.SelectMany(room => Directory.GetFiles(Path.Combine(folder, room), "*.cs", SearchOption.AllDirectories)).Concat(Directory.GetFiles(folder, "*.cs"))
                    from name in Names.Matches(File.ReadAllText(file))
                    let room = name.Groups["room"].Value
                    where !Base.Contains(room) && (name.Groups["using"].Success || typeof(Menus).Assembly.GetType($"Game.Screens.{room}.{name.Groups["type"].Value}") != null)
                    select $"{Path.GetFileName(file)} knows {room}. Let the feature say what it is by an attribute, or serve an interface of Navigation.";
        Assert.Empty(known);
    }

    [GeneratedRegex(@"(?<using>^using\ (static\ )?(\w+\ =\ )?)Game\.Screens\.(?<room>\w+)|(?<![\w.])(Game\.Screens\.)?(?<room>\w+)\.(?<type>\w+)", RegexOptions.Multiline)]
    private static partial Regex Names { get; }
}
