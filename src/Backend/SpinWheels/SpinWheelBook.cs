using System.Globalization;
using Backend.Hosting;
using Google.Protobuf;
using Protos;

namespace Backend.SpinWheels;

/// <summary>The wheels that there are. Whoever runs the server changes them in <see cref="File"/>, and the next request has them.</summary>
internal sealed class SpinWheelBook(World world)
{
    public const string File = "spin-wheels.json";

    private static readonly JsonParser Parser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    private string _text = "";
    private IReadOnlyList<PlannedWheels> _groups = [];

    /// <summary>As the file has them; those of before while it cannot be read, as in the middle of a change.</summary>
    public IReadOnlyList<PlannedWheels> Read()
    {
        var text = world.Options.Files?.FindText(File) ?? "";
        if (text == _text)
            return _groups;

        _text = text;
        try
        {
            _groups = text.Length == 0 ? [] : [.. Parser.Parse<SpinWheelsPlan>(text).Groups.Where(IsWhole).DistinctBy(static group => group.Wheels.Id)];
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            world.Options.Report($"{File} cannot be read, and the wheels stay as they were", exception);
        }

        return _groups;
    }

    /// <summary>Ids have to be numbers, and a wheel without a prize could not stop.</summary>
    private static bool IsWhole(PlannedWheels group) =>
        group is { FreeTicketHours: > 0, Wheels: { Wheels.Count: > 0 } wheels } && IsNumber(wheels.Id)
        && wheels.Wheels.All(static wheel => IsNumber(wheel.Id) && wheel.Wedges.All(static wedge => wedge.Weight >= 0 && wedge.Reward != null) && wheel.Wedges.Any(static wedge => wedge.Weight > 0));

    /// <summary>Players ask for a wheel by its number, which has to lead back to what is written here: "007" would not.</summary>
    private static bool IsNumber(string id) => long.TryParse(id, CultureInfo.InvariantCulture, out var number) && number.ToString(CultureInfo.InvariantCulture) == id;
}
