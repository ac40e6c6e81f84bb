namespace Game.Match.Tutorials;

/// <summary>The tips for new players during their first matches.</summary>
public sealed partial class TutorialContextualTips : DataAsset
{
    [Field] private List<TutorialContextualTipsCollection> _tipsCollections = [];

    /// <summary>Ticks for which the lion stays after the text has disappeared.</summary>
    [Field] public float HideLionDelay { get; private set; } = 3;

    /// <summary>Seconds for which a tip is shown.</summary>
    [Field] public float HideDialogDelay { get; private set; } = 2;

    /// <summary>The tips of a match. A match without tips of its own has those of the last one before it.</summary>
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
