using Game.Platform.Texts;

namespace Game.Screens.Help;

/// <summary>Presents something new in a few pages.</summary>
public sealed partial class Introduction : DataAsset
{
    [Field, TextKey] public string Title { get; private set; } = "";
    [Field] public List<HowDoesItWorkCardData> Pages { get; private set; } = [];

    /// <summary>What the last page offers to do.</summary>
    [Field, TextKey] public string Invitation { get; private set; } = "";

    /// <summary>Each page stays at least as long, so that it is read.</summary>
    [Field] public int SecondsToRead { get; private set; }

    /// <summary>There is no way out but to the last page.</summary>
    [Field] public bool HasToBeRead { get; private set; }
}
