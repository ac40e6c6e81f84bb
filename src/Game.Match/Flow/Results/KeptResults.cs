using System.Security.Cryptography;
using System.Text;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Google.Protobuf;
using Protos;

namespace Game.Match.Flow;

/// <summary>Keeps players' results on disk until a metagame server has accepted them, whatever becomes of this program.</summary>
/// <remarks>Several match servers may share the folder. A result that arrives twice counts once.</remarks>
public sealed class KeptResults(string folder)
{
    private const string Ending = ".result";

    /// <summary>By then a match server that lives has sent its results itself, if that was possible.</summary>
    private static readonly TimeSpan TimeToSend = TimeSpan.FromSeconds(5);

    /// <summary>By then another match server on the machine has sent them, if there is one.</summary>
    private static readonly TimeSpan LongestRest = TimeSpan.FromSeconds(15);

    /// <summary>The others may be more welcome. This one waits for a metagame server that is mended.</summary>
    private static readonly TimeSpan PauseAfterRefusal = TimeSpan.FromMinutes(10);

    /// <summary>Results were left behind, and no match server cares for them.</summary>
    public bool AreForgotten => FindRest(LongestRest).Any();

    /// <summary>Those of this machine's match servers.</summary>
    /// <param name="programFolder">Where the program keeps what must outlive it.</param>
    public static KeptResults Open(string programFolder, ServerDefines defines) =>
        // Servers of another deployment would take the results to accounts that know nothing of these players.
        new(Path.Combine(programFolder, "results", defines.IsInCluster ? defines.RoomStack : ""));

    /// <remarks>The match goes on as soon as the system has the file: it is there when this program is killed.</remarks>
    public void Keep(PlayerExitArgs result)
    {
        var path = PathOf(result);
        try
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes($"{path}.{Environment.ProcessId}", result.ToByteArray());
            AtomicFile.Replace(path, $"{path}.{Environment.ProcessId}");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ServerLog.LogException(exception, "The result of {playerID} is lost if this server ends before it is accepted", result.PlayerID);
        }
    }

    public void Forget(PlayerExitArgs result) => Delete(PathOf(result));

    /// <summary>Sends what match servers have left behind that ended too early.</summary>
    public async Task SendRest(IMatchRemote metagame)
    {
        foreach (var path in FindRest(TimeToSend))
        {
            try
            {
                var result = PlayerExitArgs.Parser.ParseFrom(File.ReadAllBytes(path));
                await metagame.PlayerExitRoom(result);
                Delete(path);
                ServerLog.LogInfo("The result of {playerID} in match {matchID} was left behind, and counts now", result.PlayerID, result.MatchID);
            }
            catch (RequestException failure) when (failure.Code is QuenzaCodes.NotFound or QuenzaCodes.Timeout or QuenzaCodes.Unknown)
            {
                // Nobody is there.
                return;
            }
            catch (RequestException refusal)
            {
                ServerLog.LogError("{path} is refused and has to wait, code: {code}", path, refusal.Code);
                Try(() => File.SetLastWriteTimeUtc(path, TimeProvider.System.GetUtcNow().UtcDateTime + PauseAfterRefusal));
            }
            catch (InvalidProtocolBufferException exception)
            {
                ServerLog.LogException(exception, "{path} is damaged, and cannot count", path);
                Try(() => File.Move(path, $"{path}.damaged", overwrite: true));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // Another server was faster, or the disk is at fault, which the log knows.
            }
        }
    }

    private string[] FindRest(TimeSpan age)
    {
        var newest = TimeProvider.System.GetUtcNow() - age;
        return Directory.Exists(folder) ? [.. Directory.GetFiles(folder, $"*{Ending}").Where(path => File.GetLastWriteTimeUtc(path) < newest)] : [];
    }

    private static void Delete(string path) => Try(() => File.Delete(path));

    private static void Try(Action change)
    {
        try
        {
            change();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // It will be sent again, unless another server was faster.
        }
    }

    private string PathOf(PlayerExitArgs result) =>
        Path.Combine(folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"{result.MatchID} {result.PlayerID}")).AsSpan(0, 16)) + Ending);
}
