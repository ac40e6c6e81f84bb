namespace Game.Match.Tutorials;

/// <summary>What new players are told during their first matches.</summary>
public sealed partial class TutorialContextualTips : DataAsset
{
    [Field] private List<TutorialContextualTipsCollection> _tipsCollections = [];

    /// <summary>Ticks for which the speaker stays after the text has gone.</summary>
    [Field] public float HideLionDelay { get; private set; } = 3;

    /// <summary>Seconds for which a tip is shown.</summary>
    [Field] public float HideDialogDelay { get; private set; } = 2;

    /// <summary>The tips of a match, or of the last one before it that has any.</summary>
    public IReadOnlyList<BaseTutorialContextualTip> GetTips(int matchNumber)
    {
        for (; matchNumber >= 1; matchNumber--)
        {
            var collection = _tipsCollections.Find(candidate => candidate.MatchNumber == matchNumber);
            if (collection.Exists())
                return collection.Tips;
        }

        return _tipsCollections[0].Tips;
    }
}
