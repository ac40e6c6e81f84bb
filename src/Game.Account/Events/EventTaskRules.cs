using System.Globalization;
using Game.Account.Matches;
using Protos;

namespace Game.Account.Events;

/// <summary>Counts how often players fulfil the tasks of live events.</summary>
public static class EventTaskRules
{
    public const string Kill = "kill";
    public const string KillGuard = "kill_guard";
    public const string Placement = "placement";
    public const string PlayMatch = "play_match";
    public const string OpenChest = "open_chest";
    public const string HelpChest = "chest_help";
    public const string FinishMission = "finish_mission";

    extension(EventTask task)
    {
        /// <summary>The animal that has to be defeated.</summary>
        public string Opponent => task.GetArgument("char_opponent");

        /// <summary>The animal that has to be played.</summary>
        public string PlayedChar => task.GetArgument("char_player");

        /// <summary>The skin that has to be worn, as "fox_2".</summary>
        public string Skin => task.GetArgument("skin_player");

        /// <summary>The mode whose matches count: "solo" or "duo"; any other value allows all matches.</summary>
        public string Mode => task.GetArgument("mode");

        public string ChestType => task.GetArgument("chest_type");
        public string HelpAction => task.GetArgument("chest_help_action");
        public string MissionKind => task.GetArgument("mission_arg");

        /// <summary>True if the task is fulfilled in matches.</summary>
        public bool IsOfMatches => task.Type is Kill or KillGuard or Placement or PlayMatch;

        /// <summary>The points beyond the task's usual ones.</summary>
        public int BonusPoints => Math.Max(0, task.Points - task.PointsBase);

        /// <param name="skin">The player's skin, as "fox_2".</param>
        /// <returns>How often the match has fulfilled the task.</returns>
        public int CountIn(PlayerExitArgs match, string skin) => task.Type switch
        {
            _ when (task.Mode == "solo" && match.TeamSize != 1) || (task.Mode == "duo" && match.TeamSize != 2) => 0,
            Kill when task.Opponent is { Length: > 0 } opponent => match.Kills.Count(kill => kill.OtherCharID == opponent),
            Kill => (task.PlayedChar.Length == 0 || task.PlayedChar == match.Char) && (task.Skin.Length == 0 || task.Skin == skin) ? match.AnimalKills : 0,
            KillGuard => match.GuardKills,
            Placement => (match.IsWin ? 1 : match.RankPosition).ToString(CultureInfo.InvariantCulture) == task.GetArgument("placement") ? 1 : 0,
            PlayMatch => 1,
            _ => 0,
        };

        /// <summary>True if a kill fulfils the task, so that the client can show this during the match.</summary>
        /// <param name="skin">The player's skin, as "fox_2".</param>
        public bool IsCompletedByKill(string playedChar, string killedChar, string skin) => task.Type switch
        {
            KillGuard => PlayerExitArgsExtensions.IsGuard(killedChar),
            Kill when PlayerExitArgsExtensions.IsGuard(killedChar) => false,
            Kill when task is { Opponent.Length: > 0, PlayedChar.Length: > 0 } => task.Skin.Length > 0 && task.Skin == skin,
            Kill => (task.Opponent.Length == 0 || task.Opponent == killedChar) && (task.PlayedChar.Length == 0 || task.PlayedChar == playedChar),
            _ => false,
        };

        private string GetArgument(string name) => task.Arguments.TryGetValue(name, out var value) ? value : "";
    }
}
