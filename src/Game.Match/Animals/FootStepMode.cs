namespace Game.Match.Animals;

/// <summary>How an animal touches the ground.</summary>
public enum FootStepMode
{
    Biped,
    Crawler,

    /// <summary>Walks on two legs, and sometimes slides on its belly.</summary>
    BipedCrawler,
}

public enum BipedStyle
{
    Walker,

    /// <summary>Lands on both feet at once.</summary>
    Hopper,
}

public enum BipedCrawlerState
{
    Walking,
    Crawling,
}
