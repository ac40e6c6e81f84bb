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

    /// <remarks>The match goes on as soon as the system has the file: it is there when this program is killed.</remarks>
    public void Keep(PlayerExitArgs result)
    {
        var path = PathOf(result);
        try
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes($"{path}.{Environment.ProcessId}", result.ToByteArray());
            File.Move($"{path}.{Environment.ProcessId}", path, overwrite: true);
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
        if (!Directory.Exists(folder))
            return;

        var newest = TimeProvider.System.GetUtcNow() - TimeToSend;
        foreach (var path in Directory.GetFiles(folder, $"*{Ending}").Where(path => File.GetLastWriteTimeUtc(path) < newest))
        {
            try
            {
                var result = PlayerExitArgs.Parser.ParseFrom(File.ReadAllBytes(path));
                await metagame.PlayerExitRoom(result);
                Delete(path);
                ServerLog.LogInfo("The result of {playerID} in match {matchID} was left behind, and counts now", result.PlayerID, result.MatchID);
            }
            catch (RequestException refusal) when (refusal.Answer != null)
            {
                // The others may be more welcome.
            }
            catch (RequestException)
            {
                return;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidProtocolBufferException)
            {
                // Another server was faster, or the disk is at fault, which the log knows.
            }
        }
    }

    private static void Delete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // It will be sent again.
        }
    }

    private string PathOf(PlayerExitArgs result) =>
        Path.Combine(folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"{result.MatchID} {result.PlayerID}")).AsSpan(0, 16)) + Ending);
}
