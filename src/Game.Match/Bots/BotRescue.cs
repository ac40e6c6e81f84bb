using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Sends a bot to members of its team who lie on the ground. Helping them up is a matter of standing there.</summary>
[Reusable]
public sealed partial class BotRescue(PlayerBotController bot)
{
    /// <summary>The distance to nobody.</summary>
    private const float FarAway = 100;

    /// <summary>Near enough to help, without standing on whom he helps.</summary>
    private const float Beside = 0.6f;

    private const float AlmostThere = 3;
    private const float TooFarToJudge = 20;

    private readonly Collider[] _opponents = new Collider[50];
    private bool _hasJustLooked;

    /// <summary>Who is to be helped up.</summary>
    public SceneObject? HelpingTeamMember { get; private set; }

    public float DistanceToDownedTeammate { get; private set; } = FarAway;

    public void Forget() => (HelpingTeamMember, DistanceToDownedTeammate) = (null, FarAway);

    /// <summary>True while the bot is on its way.</summary>
    public bool GoSaveTeamPlayer()
    {
        _hasJustLooked = !_hasJustLooked;
        if (_hasJustLooked)
            HelpingTeamMember = FindDownedMember();

        if (!HelpingTeamMember.Exists())
        {
            Forget();
            return false;
        }

        var place = HelpingTeamMember.Transform.Position;
        bot.Path.SetTarget(FindPlaceBeside(place));
        DistanceToDownedTeammate = DistanceTo(place);
        return true;
    }

    /// <summary>Whoever was thrown against a tree has no room on that side.</summary>
    private Vector3 FindPlaceBeside(Vector3 place)
    {
        var beside = place + (bot.Transform.Position - place).ToDirection() * Beside;
        return PhysicsHelper.IsPointInNavMesh(beside) ? beside : PhysicsHelper.GetLanding(place);
    }

    private float DistanceTo(Vector3 place) => Vector3.Distance(bot.Transform.Position, place);

    private SceneObject? FindDownedMember()
    {
        var team = GameCore.TeamManager!.GetTeamObjects(bot.Player.NetId, strongOnly: false);
        foreach (var member in team)
        {
            if (member.Exists() && member != bot.SceneObject && member.GetComponent<HealthController>() is { IsOnGround: true, AwaitingRespawn: false }
                && bot.IsOnSafeArea(member.Transform.Position) && !IsHelpedBySomebodyNearer(member, team) && !IsTooDangerous(member.Transform.Position))
                return member;
        }

        return null;
    }

    private bool IsHelpedBySomebodyNearer(SceneObject member, List<SceneObject> team)
    {
        var place = member.Transform.Position;
        foreach (var other in team)
        {
            if (other.Exists() && other != bot.SceneObject && other.GetComponent<PlayerBotController>() is { } helper
                && helper.HelpingTeamMember == member && Vector3.Distance(other.Transform.Position, place) < DistanceTo(place))
                return true;
        }

        return false;
    }

    private bool IsTooDangerous(Vector3 place)
    {
        if (DistanceTo(place) is <= AlmostThere or >= TooFarToJudge)
            return false;

        foreach (var opponent in _opponents.AsSpan(0, bot.Sight.FindOpponents(place, bot.BotProfile.HelpTeamCheckPlayerRange, _opponents)))
        {
            if (!bot.CanIWinThisBattle(opponent.SceneObject))
                return true;
        }

        return false;
    }
}
