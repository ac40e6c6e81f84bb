using Engine.Ui;
using Game.Match.Animals;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Ads;

/// <summary>A short picture in which an animal praises what it sells.</summary>
public sealed partial class AdStory : DataAsset
{
    [Field] public CharacterObject? Character { get; set; }
    [Field] public PreviewPose Pose { get; set; }
    [Field] public PanelLook? Look { get; set; }

    /// <summary>What is sold.</summary>
    [Field] public Sprite? Picture { get; set; }

    [Field, TextKey] public string Heading { get; set; } = "";
    [Field, TextKey] public string Slogan { get; set; } = "";
}

/// <summary>All ads that come with the game.</summary>
public sealed partial class AdStories : DataAsset
{
    [Field] public List<AdStory> Stories { get; private set; } = [];

    /// <summary>How long each lasts.</summary>
    [Field] public float Seconds { get; set; } = 8;
}

/// <summary>Appears in an ad when its time has come.</summary>
public abstract record AdBeat;

public sealed record AdHeading(string Text) : AdBeat;

public sealed record AdPicture(Sprite? Sprite) : AdBeat;

public sealed record AdSlogan(string Text) : AdBeat;
