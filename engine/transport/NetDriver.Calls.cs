using System.Security.Cryptography;
using LiteNetLib;

namespace Zell.Engine.Transport;

/// <summary>How calls are answered.</summary>
public sealed partial class NetDriver
{
    /// <summary>A call begins with the number that the caller was given, and the secret for what follows.</summary>
    private const int IntroductionSize = Doorkeeper.CookieSize + Seal.KeySize;

    private void OnCall(ConnectionRequest request)
    {
        // Who only calls others isn't there for callers, but the library would let them in.
        if (!isListening)
        {
            request.RejectForce();
            return;
        }

        Span<byte> cookie = stackalloc byte[Doorkeeper.CookieSize];
        doorkeeper.WriteCookie(request.RemoteEndPoint, cookie);
        var call = request.Data.GetRemainingBytesSpan();
        if (call.Length < IntroductionSize)
        {
            request.RejectForce(cookie);
            return;
        }

        // From here on the caller believes only what is sealed.
        seals.Key = call[Doorkeeper.CookieSize..IntroductionSize].ToArray();
        if (!CryptographicOperations.FixedTimeEquals(cookie, call[..Doorkeeper.CookieSize]))
        {
            request.RejectForce(cookie);
        }
        else if (FindFault(request, call[IntroductionSize..]) is { } fault)
        {
            request.RejectForce([(byte)fault]);
        }
        else
        {
            Take(request);
        }

        seals.Key = default;
    }

    /// <summary>Why a call is refused, if it is.</summary>
    private Loss? FindFault(ConnectionRequest request, ReadOnlySpan<byte> credentials)
    {
        if (!credentials.StartsWith(settings.Agreement.Span))
        {
            return Loss.OtherVersion;
        }

        if (!IsInvited(credentials[settings.Agreement.Length..]))
        {
            return Loss.NotInvited;
        }

        return doorkeeper.MayCall(request.RemoteEndPoint.Address) && FindPlace() ? null : Loss.Full;
    }

    private bool IsInvited(ReadOnlySpan<byte> invitation)
    {
        foreach (var expected in settings.Invitations)
        {
            if (CryptographicOperations.FixedTimeEquals(expected.Span, invitation))
            {
                return true;
            }
        }

        return settings.Invitations.Count == 0;
    }

    /// <summary>
    /// Whether there is room for one more caller. Strangers have places of their own. When those are taken, the home with the most
    /// gives up its oldest: whoever calls from a few addresses pushes out only himself.
    /// </summary>
    private bool FindPlace()
    {
        var strangers = lines.FindAll(line => line.IsStranger && line.State == ConnectionState.Connected);
        if (strangers.Count >= settings.MaxStrangers)
        {
            TurnOut(strangers.GroupBy(line => line.Home).MaxBy(home => home.Count())!.First());
        }

        return lines.Count(line => !line.IsStranger && line.State == ConnectionState.Connected) < settings.MaxConnections;
    }

    private void Take(ConnectionRequest request)
    {
        var line = Open();
        line.Key = seals.Key;
        line.IsStranger = true;
        line.Home = Household.Of(request.RemoteEndPoint.Address);
        line.Peer = request.Accept();
        line.Peer.Tag = line;
        line.State = ConnectionState.Connected;
        arrivals.Enqueue(line);
    }
}
