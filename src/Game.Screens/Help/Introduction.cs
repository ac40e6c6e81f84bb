using Game.Platform.Texts;

namespace Game.Screens.Help;

/// <summary>Presents a new feature in a few pages.</summary>
public sealed partial class Introduction : DataAsset
{
    [Field, TextKey] public string Title { get; private set; } = "";
    [Field] public List<HowDoesItWorkCardData> Pages { get; private set; } = [];

    /// <summary>The text of the button on the last page.</summary>
    [Field, TextKey] public string Invitation { get; private set; } = "";

    /// <summary>How long each page stays at least, so that it is read.</summary>
    [Field] public int SecondsToRead { get; private set; }

    /// <summary>Whether the player can only leave on the last page.</summary>
    [Field] public bool HasToBeRead { get; private set; }
}
