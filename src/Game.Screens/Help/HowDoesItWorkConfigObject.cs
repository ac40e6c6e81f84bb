/*
 * Holds the explanations that are shown as cards, each with a title and its steps, as editable
 * data. HowDoesItWorkConfigObject finds one by its HowDoesItWorkTutorials value, so a value added
 * to the enum also needs an entry in the asset.
 */
using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Help;

public enum HowDoesItWorkTutorials
{
    ClanHelpTutorial,
    PiggyBankTutorial,
    ClanPackagesTutorial,
    GroupOneEconomyTutorial,
}

/// <summary>One step of an explanation: a picture and a text.</summary>
public sealed partial class HowDoesItWorkCardData
{
    [Field] public Sprite? Image { get; set; }
    [Field, TextKey] public string Text { get; set; } = "";
}

/// <summary>An explanation in three cards.</summary>
public sealed partial class HowDoesItWorkPopupData
{
    [Field] public HowDoesItWorkTutorials Tutorial { get; set; }
    [Field, TextKey] public string Title { get; set; } = "";
    [Field] public List<HowDoesItWorkCardData> Cards { get; private set; } = [];
}

/// <summary>All explanations in cards.</summary>
public sealed partial class HowDoesItWorkConfigObject : DataAsset
{
    [Field] private List<HowDoesItWorkPopupData> _tutorials = [];

    /// <summary>
    /// The first entry with this value wins, and later duplicates are ignored. A missing entry
    /// throws instead of returning null.
    /// </summary>
    public HowDoesItWorkPopupData this[HowDoesItWorkTutorials tutorial] =>
        _tutorials.Find(known => known.Tutorial == tutorial) ?? throw new KeyNotFoundException($"Nothing explains {tutorial}.");
}
