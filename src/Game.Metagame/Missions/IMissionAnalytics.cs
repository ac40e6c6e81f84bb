namespace Game.Metagame.Missions;

/// <summary>Hears how players get on with their missions.</summary>
public interface IMissionAnalytics
{
    /// <param name="newScore">It may be more than the mission asks for.</param>
    void ProgressInMission(string missionId, string missionType, int deltaScore, int newScore, int targetScore, int difficulty, bool isSubscriberMission)
    {
    }
}
