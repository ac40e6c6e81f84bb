using Engine.Ui;
using Game.Match.Animals;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Ads;

/// <summary>One of the game's own ads: an animal that praises a product.</summary>
public sealed partial class AdStory : DataAsset
{
    [Field] public CharacterObject? Character { get; set; }
    [Field] public PreviewPose Pose { get; set; }
    [Field] public PanelLook? Look { get; set; }

    /// <summary>The product.</summary>
    [Field] public Sprite? Picture { get; set; }

    [Field, TextKey] public string Heading { get; set; } = "";
    [Field, TextKey] public string Slogan { get; set; } = "";
}

/// <summary>All ads that come with the game.</summary>
public sealed partial class AdStories : DataAsset
{
    [Field] public List<AdStory> Stories { get; private set; } = [];

    /// <summary>How long each ad lasts.</summary>
    [Field] public float Seconds { get; set; } = 8;
}

/// <summary>A part of an ad that appears when its time has come.</summary>
public abstract record AdBeat;

public sealed record AdHeading(string Text) : AdBeat;

public sealed record AdPicture(Sprite? Sprite) : AdBeat;

public sealed record AdSlogan(string Text) : AdBeat;
