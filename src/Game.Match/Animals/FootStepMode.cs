namespace Game.Match.Animals;

/// <summary>What an animal touches the ground with.</summary>
public enum FootStepMode
{
    Biped,
    Crawler,

    /// <summary>It walks, and slides on its belly at times.</summary>
    BipedCrawler,
}

public enum BipedStyle
{
    Walker,

    /// <summary>Both feet land at once.</summary>
    Hopper,
}

public enum BipedCrawlerState
{
    Walking,
    Crawling,
}
